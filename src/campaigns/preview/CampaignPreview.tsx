import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { color, size, space } from '@/app/theme'
import { isSameId } from '@/app/values'
import { AboveKeyboard } from '@/app/widgets/AboveKeyboard'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { KeepClear } from '@/app/widgets/KeepClear'
import { ListFace, LoadingRows, NotLoaded } from '@/app/widgets/ListFaces'
import { Pager } from '@/app/widgets/Pager'
import { useOfficeDetails } from '@/calls/lists'
import { usePreviewPages } from '@/campaigns/queries'
import { SenderAndRecipient, SendPreview } from '@/composer/SendPreview'
import { CAMPAIGN_PREVIEW_TABLE, messageOf, type MessagePosition, type PreviewLayout } from './pages'
import { PreviewPage } from './PreviewPage'

/** Shows the saved messages of a campaign as real customers would get them, one customer on each page. */
export function CampaignPreview() {
  const { data, whichCamp } = useParams<'CampaignPreview'>()
  const { top, bottom } = useSafeAreaInsets()
  const campaignId = data.campaignId || 0
  const layout: PreviewLayout = CAMPAIGN_PREVIEW_TABLE[whichCamp]
  const preview = usePreviewPages(layout, campaignId)
  const offices = useOfficeDetails({ campaignId }).data
  const [current, setCurrent] = useState(0)
  const [ticked, setTicked] = useState<MessagePosition>()

  const pages = preview.data
  const inView = pages?.[current]
  const office =
    inView &&
    (inView.office?.name ?? offices?.find(({ officeId }) => isSameId(officeId, layout.officeOf(inView)))?.name)
  const chosen = layout.boxes === 'none' ? { page: current, row: 0, slot: 0 } : ticked

  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.CampaignPreview} left={<BackButton />} />
      {!pages && (
        <NotLoaded what="The preview" query={preview}>
          <LoadingRows />
        </NotLoaded>
      )}
      {pages?.length === 0 && (
        <ListFace
          icon="eye"
          title={strings.NothingToPreview}
          text="As it is saved, this campaign would reach nobody."
        />
      )}
      {pages && inView && (
        <AboveKeyboard top={top} covers={bottom} style={styles.body}>
          <View style={styles.parties}>
            <SenderAndRecipient to={inView.customerName} from={office} />
          </View>
          <Pager
            pages={pages}
            current={current}
            onChange={setCurrent}
            page={(record, page) => <PreviewPage {...{ layout, record, page, ticked }} onTick={setTicked} />}
          />
          <KeepClear style={[styles.send, { paddingBottom: bottom + space.l }]}>
            <SendPreview
              message={chosen && { campaignId, ...messageOf(layout, pages, chosen) }}
              onSent={() => setTicked(undefined)}
            />
          </KeepClear>
        </AboveKeyboard>
      )}
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  body: { flex: 1, width: '100%', maxWidth: size.formWidth, alignSelf: 'center' },
  parties: { paddingHorizontal: space.xl, paddingVertical: space.l },
  send: { paddingTop: space.m, paddingHorizontal: space.xl, borderTopWidth: 1, borderTopColor: color.hairline },
})
