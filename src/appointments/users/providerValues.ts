import { color } from '@/app/theme'
import { isOn } from '@/app/values'
import { providerPlan, readPlan, writePlan } from '@/appointments/plan/workingPlan'
import { wireIds, wireSequence, type Lists } from '@/appointments/wireIds'
import type { Provider } from '@/services/appointments'
import type { ProviderUpdateRequest } from '@/services/bookingSite'

export const toValues = ({ display_sequence, settings, services, providers }: Provider) => ({
  display_sequence: String(display_sequence ?? ''),
  timezone: settings?.timezone ?? '',
  color: settings?.color || color.themeBlue,
  notifications: isOn(settings?.notifications),
  services: (services ?? []).map(String),
  providers: (providers ?? []).map(String),
  plan: readPlan(settings?.working_plan ?? '', providerPlan),
})

export type ProviderValues = ReturnType<typeof toValues>

export const toRequest = (provider: Provider, values: ProviderValues, lists: Lists): ProviderUpdateRequest => ({
  id: provider.id,
  display_sequence: wireSequence(values.display_sequence),
  settings: {
    username: provider.settings?.username ?? '',
    notifications: values.notifications,
    timezone: values.timezone,
    color: values.color,
    working_plan: writePlan(values.plan, providerPlan),
  },
  services: wireIds(values.services, lists.services),
  providers: wireIds(values.providers, lists.providers),
})
