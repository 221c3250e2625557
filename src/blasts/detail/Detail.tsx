import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { color } from '@/app/theme'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { useBlastActions } from '@/blasts/actions'
import { BLAST_FAMILIES } from '@/blasts/families'
import { useBlasts } from '@/blasts/queries'
import { usePickClient } from '@/calls/usePickClient'
import type { RowAction } from '@/frames/rowActions'
import { DripBody, MessageBody } from './bodies'

const HEADER_ORDER = ['ROCKET', 'EDIT', 'DELETE', 'COPY', 'STOP']

/** Shows a blast or template of any family, with its actions in the header. */
export function Detail() {
  const { data } = useParams<'BlastDetail'>()
  const { backToFirst } = useGo()
  const blasts = useBlasts(data.family, data.from)
  // On a tablet, this screen stays open beside the list. The list's data is up to date after an edit there.
  const blast = blasts.data?.find(({ key }) => key === data.key) ?? data
  const { pickClient, clientSheet } = usePickClient()
  const actions = useBlastActions('detail', pickClient)(blast)

  const onPress = async ({ run }: RowAction) => {
    if ((await run()) === true) backToFirst()
  }

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={blast.from === 'TEMPLATE' ? 'Template' : BLAST_FAMILIES[blast.family].shortNoun}
        left={<BackButton onPress={backToFirst} />}
        right={HEADER_ORDER.flatMap((wanted) => actions.filter(({ key }) => key === wanted)).map((action) => (
          <IconButton
            key={action.key}
            icon={action.icon}
            label={action.title}
            color={color.white}
            disabled={blasts.isPending || !blasts.data}
            onPress={() => void onPress(action)}
          />
        ))}
      />
      <FormBody tabIndex={0}>
        {blast.family === 'drip' ? <DripBody blast={blast} /> : <MessageBody blast={blast} />}
      </FormBody>
      {clientSheet}
    </ContainerComponent>
  )
}
