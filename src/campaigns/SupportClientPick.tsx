import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { joinWords } from '@/app/values'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Spinner } from '@/app/widgets/Spinner'
import { RowHead, RowLine } from '@/frames/ListRow'
import { ListBody } from '@/frames/ListScreen'
import type { CampaignClientStatus } from '@/services/campaigns'
import type { Id } from '@/services/records'
import { useCampaignClients } from './queries'
import { saysYes } from './wire'

export const nameOfClient = ({ clientName, clientId }: CampaignClientStatus) => joinWords(clientName, `(${clientId})`)

type Props = {
  campaignId: Id
  /** The client whose campaign is loading */
  opening?: CampaignClientStatus
  onPick: (client: CampaignClientStatus) => void
}

/** Lets a support user pick the client whose campaign to edit. */
export function SupportClientPick({ campaignId, opening, onPick }: Props) {
  return (
    <ListBody
      list={useCampaignClients(campaignId)}
      idOf={({ clientId }) => clientId}
      row={(client) => <CampaignClientView client={client} isOpening={client.clientId === opening?.clientId} />}
      empty={{ icon: 'users', title: 'None of these clients has this campaign' }}
      onPress={onPick}
    />
  )
}

const CampaignClientView = ({ client, isOpening }: { client: CampaignClientStatus; isOpening: boolean }) => (
  <View style={styles.row}>
    <View style={styles.lines}>
      <RowHead title={nameOfClient(client)} />
      <RowLine label={strings.Status}>{saysYes(client.status) ? 'Active' : 'Inactive'}</RowLine>
    </View>
    {isOpening ? <Spinner /> : <AppIcon name="chevron-right" size={14} />}
  </View>
)

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  lines: { flex: 1, gap: space.xs },
})
