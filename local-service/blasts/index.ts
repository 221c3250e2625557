import { fundEndpoints } from './funds'
import { timeZoneEndpoints } from './timeZones'

export const blastsArea = [...fundEndpoints, ...timeZoneEndpoints]
