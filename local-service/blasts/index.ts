import { dripEndpoints, saveDrip, switchDrip } from './drips'
import { fundEndpoints } from './funds'
import { metricEndpoints } from './metrics'
import { oneTimeEndpoints } from './oneTime'
import { recurringEndpoints } from './recurring'
import { templateEndpoints } from './templates'
import { timeZoneEndpoints } from './timeZones'

export const blastsArea = [
  ...dripEndpoints,
  saveDrip,
  switchDrip,
  ...fundEndpoints,
  ...metricEndpoints,
  ...oneTimeEndpoints,
  ...recurringEndpoints,
  ...templateEndpoints,
  ...timeZoneEndpoints,
]
