import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useOnReturn } from '@/app/navigation/useOnReturn'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { isOn } from '@/app/values'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { FormBody } from '@/app/widgets/Form'
import { ListFace, LoadingRows, MayBeOutdated, NotLoaded } from '@/app/widgets/ListFaces'
import { StatusSwitch } from '@/app/widgets/Switch'
import { silently } from '@/calls/queries'
import { useHasSeveralClients } from '@/calls/usePickClient'
import { useValue } from '@/frames/form'
import type { CampaignClientStatus } from '@/services/campaigns'
import type { Id } from '@/services/records'
import { Editing } from './editing'
import type { CampaignKind } from './kind'
import { choicesMayHaveChanged, useCampaignRecord, usePartnerDefault } from './queries'
import { nameOfClient, SupportClientPick } from './SupportClientPick'
import { useCampaign, type OpenCampaign } from './useCampaign'

/** The editor of every automated campaign. It needs a new `key` for each campaign, which resets its state. */
export function CampaignEditor({ kind, campaignId }: { kind: CampaignKind; campaignId: Id }) {
  const { user } = useStore('user')
  const [client, setClient] = useState<CampaignClientStatus>()
  const needsPick = useHasSeveralClients() && kind.picksClient
  const query = { campaignId, clientId: client?.clientId }
  const record = useCampaignRecord(kind, query, { enabled: !needsPick || client !== undefined })
  usePartnerDefault(campaignId, { enabled: isOn(user.isPartner) })

  const isSetUp = Boolean(record.data?.campaignId)

  useOnReturn(() => {
    choicesMayHaveChanged()
    if (record.data || !needsPick) void record.refetch(silently)
  })

  // The list of clients stays on the screen until the picked client's campaign has loaded.
  if (!record.data && needsPick) {
    return (
      <SupportClientPick
        campaignId={campaignId}
        opening={record.isFetching ? client : undefined}
        onPick={(picked) => (picked.clientId === client?.clientId ? void record.refetch() : setClient(picked))}
      />
    )
  }
  if (!record.data || record.isPending || (!isSetUp && record.isFetching)) {
    return (
      <NotLoaded what="This campaign" query={record}>
        <LoadingRows />
      </NotLoaded>
    )
  }
  if (!isSetUp) {
    return (
      <ListFace
        icon="bullhorn"
        title="This campaign isn’t set up yet"
        button={{ title: strings.TryAgain, onPress: () => void record.refetch() }}
      />
    )
  }
  return (
    <>
      <CampaignBody kind={kind} query={query} loaded={record} client={client} />
      <MayBeOutdated query={record} />
    </>
  )
}

function CampaignBody({ client, ...opened }: OpenCampaign & { client?: CampaignClientStatus }) {
  const { Fields, statusTitle, code } = opened.kind
  const { user } = useStore('user')
  const { open } = useGo()
  const campaign = useCampaign(opened)
  const hasEntries = useValue(campaign.form, ({ entries }) => entries.length > 0)

  const onPressPreview = () =>
    open('CampaignPreview', { data: { campaignId: opened.query.campaignId, ...campaign.record }, whichCamp: code })

  return (
    <FormBody>
      <StatusSwitch
        label={statusTitle}
        owner={client && nameOfClient(client)}
        isOn={campaign.isOn}
        value={campaign.isSwitchOn}
        onChange={campaign.onSwitch}
      />

      <Editing value={{ form: campaign.form, record: campaign.record, clientId: client?.clientId }}>
        <Fields key={campaign.formVersion} />
      </Editing>

      {hasEntries && (
        <View style={styles.commands}>
          <View style={styles.pair}>
            <BottomFlatButton kind="second" title={strings.FullPreview} onPress={onPressPreview} style={styles.half} />
            <BottomFlatButton title={strings.Save} onPress={campaign.onPressSave} style={styles.half} />
          </View>
          {isOn(user.isPartner) && (
            <View style={styles.pair}>
              <BottomFlatButton
                kind="second"
                title={strings.PublishAsDefault}
                onPress={campaign.onPressPublishByDefault}
                style={styles.half}
              />
              <BottomFlatButton
                kind="second"
                title={strings.LoadDefault}
                onPress={campaign.onPressLoadDefault}
                style={styles.half}
              />
            </View>
          )}
          <BottomFlatButton kind="second" title={strings.Reset} onPress={campaign.onPressReset} />
        </View>
      )}
    </FormBody>
  )
}

const styles = StyleSheet.create({
  // The room below keeps the last button clear of `MayBeOutdated`.
  commands: { gap: space.m, paddingTop: space.s, paddingBottom: space.m },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  half: { flexGrow: 1, minWidth: '47%', paddingHorizontal: space.s },
})
