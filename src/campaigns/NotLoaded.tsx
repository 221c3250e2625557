import type { Asked } from '@/app/widgets/choices'
import { ListFace, LoadingRows } from '@/app/widgets/ListFaces'

/** What stands in for something that is still on its way, or has failed to come. */
export const NotLoaded = ({ asked, title }: { asked: Asked<unknown>; title: string }) =>
  asked.isError && !asked.isFetching ? (
    <ListFace
      icon="exclamation-triangle"
      title={title}
      button={{ title: 'Try Again', onPress: () => asked.refetch() }}
    />
  ) : (
    <LoadingRows />
  )
