import { useRoute } from '@react-navigation/native'
import { useState } from 'react'
import { confirmClosing } from '@/app/navigation/unsaved'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { isSameId } from '@/app/values'
import { ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { ListFace, LoadingRows, NotLoaded } from '@/app/widgets/ListFaces'
import type { OptionItem } from '@/app/widgets/Options'
import { isListed, kindOf } from '@/campaign_editors/campaignTypes'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { TitleMenu } from '@/frames/TitleMenu'
import type { CampaignListItem } from '@/services/campaigns'
import { CampaignEditor } from './CampaignEditor'
import { useCampaigns } from './queries'
import { saysYes } from './wire'

const LEAVING = { title: 'Leave this campaign?', message: 'Your changes to it aren’t saved yet.' }

/** The tab of the automated campaigns. It shows the editor of one campaign; the menu in the title opens another. */
export function Campaign() {
  const screen = useRoute()
  const list = useCampaigns()
  const campaigns = list.data?.filter(isListed)
  const [open, setOpen] = useState<CampaignListItem>()
  const isOpen = ({ campaignId }: CampaignListItem) => isSameId(campaignId, open?.campaignId)
  // The open campaign stays open even if a refetched list lacks it, because its editor may have unsaved changes.
  const selected = campaigns && (campaigns.find(isOpen) ?? open ?? campaigns[0])
  if (selected !== open) setOpen(selected)

  const select = (campaign: CampaignListItem) =>
    !isOpen(campaign) && confirmClosing([screen], () => setOpen(campaign), LEAVING)

  return (
    <ContainerComponent>
      <TopNavigationBar
        left={<HeaderMenu />}
        title={
          selected ? (
            <TitleMenu
              title={selected.campaignName ?? ''}
              subject={strings.Campaigns}
              options={getCampaignActions(campaigns ?? [], selected, select)}
            />
          ) : (
            strings.Campaigns
          )
        }
      />
      {!campaigns && (
        <NotLoaded what="Campaigns" query={list}>
          <LoadingRows />
        </NotLoaded>
      )}
      {campaigns && !selected && <ListFace icon="bullhorn" title="No campaigns yet" />}
      {selected && <EditorOf campaign={selected} />}
    </ContainerComponent>
  )
}

/** The entries of the menu in the title. A filled dot marks an active campaign. */
const getCampaignActions = (
  campaigns: CampaignListItem[],
  selected: CampaignListItem,
  select: (campaign: CampaignListItem) => void,
): OptionItem[] =>
  campaigns.map((campaign) => ({
    key: String(campaign.campaignId),
    title: campaign.campaignName ?? '',
    icon: 'circle',
    size: 11,
    unSolid: !saysYes(campaign.status),
    isSelected: campaign === selected,
    run: () => select(campaign),
  }))

function EditorOf({ campaign }: { campaign: CampaignListItem }) {
  const { selClient } = useStore('selClient')
  const kind = kindOf(campaign)
  if (!kind) return <ListFace icon="bullhorn" title="This campaign can’t be edited in the app" />
  return <CampaignEditor key={`${campaign.campaignId} ${selClient}`} kind={kind} campaignId={campaign.campaignId} />
}
