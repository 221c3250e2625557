import { isDrip, saveDrip, switchDrip } from '../blasts/drips'
import { either } from '../core/http'
import { campaignEndpoints, saveTypedCampaign, switchTypedCampaign } from './campaigns'
import { previewEndpoints } from './previews'

export const campaignsArea = [
  ...campaignEndpoints,
  ...previewEndpoints,
  either(isDrip, saveDrip, saveTypedCampaign),
  either(isDrip, switchDrip, switchTypedCampaign),
]
