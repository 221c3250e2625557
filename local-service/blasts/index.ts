import { dripEndpoints } from './drips'
import { fundEndpoints } from './funds'
import { metricEndpoints } from './metrics'
import { oneTimeEndpoints } from './oneTime'
import { recurringEndpoints } from './recurring'
import { shortLinkEndpoints } from './shortLinks'
import { templateEndpoints } from './templates'
import { timeZoneEndpoints } from './timeZones'

export const blastsArea = [
  ...dripEndpoints,
  ...fundEndpoints,
  ...metricEndpoints,
  ...oneTimeEndpoints,
  ...recurringEndpoints,
  ...shortLinkEndpoints,
  ...templateEndpoints,
  ...timeZoneEndpoints,
]
