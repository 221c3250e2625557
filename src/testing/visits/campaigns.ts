import type { Visits } from '.'

export const campaignVisits = {
  Campaign: { shows: 'When To Start?' },
  CampaignPreview: { params: () => ({ data: { campaignId: 22 }, whichCamp: 'STL' as const }), shows: 'Saturday:' },
} satisfies Visits
