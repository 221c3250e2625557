import { catalogueEndpoints } from './catalogue'
import { providerEndpoints } from './providers'
import { scheduleEndpoints } from './schedule'
import { settingEndpoints } from './settings'

export const appointmentsArea = [...catalogueEndpoints, ...providerEndpoints, ...scheduleEndpoints, ...settingEndpoints]
