import { campaignEndpoints, saveTypedCampaign, switchTypedCampaign } from './campaigns'
import { previewEndpoints } from './previews'

export const campaignsArea = [...campaignEndpoints, ...previewEndpoints, saveTypedCampaign, switchTypedCampaign]
