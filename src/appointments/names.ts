import { joinWords } from '@/app/values'
import { choicesOf, type QueryState } from '@/app/widgets/choices'
import type { Named, Provider } from '@/services/appointments'
import type { AppointmentService } from '@/services/serviceCatalog'

export const nameOf = (person?: Named | null) => joinWords(person?.first_name, person?.last_name)

export const providerChoices = (providers: QueryState<Provider[]>) =>
  choicesOf(providers, (provider) => ({ id: provider.id, title: nameOf(provider) }))

export const serviceChoices = (services: QueryState<AppointmentService[]>) =>
  choicesOf(services, ({ id, name }) => ({ id, title: name }))
