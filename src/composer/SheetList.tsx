import type { ComponentProps, ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { FailedFace, ListFace } from '@/app/widgets/ListFaces'
import { Spinner } from '@/app/widgets/Spinner'

type Props<T> = {
  list: { data?: readonly T[]; isFetching?: boolean; refetch?: () => unknown }
  empty: ComponentProps<typeof ListFace>
  children: (items: readonly T[]) => ReactNode
}

/** Shows a server list inside a sheet, or its loading, error or empty state. */
export function SheetList<T>({ list: { data, isFetching, refetch }, empty, children }: Props<T>) {
  if (data?.length) return children(data)

  return (
    <View style={styles.face}>
      {data && <ListFace {...empty} />}
      {!data && isFetching && <Spinner size="large" />}
      {!data && !isFetching && <FailedFace what="This" onRetry={() => refetch?.()} />}
    </View>
  )
}

const styles = StyleSheet.create({
  face: { height: 300, justifyContent: 'center' },
})
