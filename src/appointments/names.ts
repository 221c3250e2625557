import { joinWords } from '@/app/values'
import { choicesOf, type Asked } from '@/app/widgets/choices'
import type { Named, Provider } from '@/services/appointments'
import type { AppointmentService } from '@/services/serviceCatalog'

export const nameOf = (person?: Named | null) => joinWords(person?.first_name, person?.last_name)

export const providerChoices = (providers: Asked<Provider[]>) =>
  choicesOf(providers, (provider) => ({ id: provider.id, title: nameOf(provider) }))

export const serviceChoices = (services: Asked<AppointmentService[]>) =>
  choicesOf(services, ({ id, name }) => ({ id, title: name }))
