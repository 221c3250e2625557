import type { Loaders } from '@/app/navigation/routes'
import type { CampaignInfo } from '@/services/campaigns'
import type { CampaignPreviewCode } from './preview/pages'

declare module '@/app/navigation/routes' {
  interface Routes {
    Campaign: undefined
    CampaignPreview: { data: CampaignInfo; whichCamp: CampaignPreviewCode }
  }
}

export const campaignScreens = {
  Campaign: async () => (await import('./Campaign')).Campaign,
  CampaignPreview: async () => (await import('./preview/CampaignPreview')).CampaignPreview,
} satisfies Loaders
