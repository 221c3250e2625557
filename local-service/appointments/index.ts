import { catalogueEndpoints } from './catalogue'
import { linkEndpoints } from './links'
import { providerEndpoints } from './providers'
import { scheduleEndpoints } from './schedule'
import { settingEndpoints } from './settings'

export const appointmentsArea = [
  ...catalogueEndpoints,
  ...linkEndpoints,
  ...providerEndpoints,
  ...scheduleEndpoints,
  ...settingEndpoints,
]
