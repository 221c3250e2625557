import { settings } from '@/app/settings'
import { isSameId } from '@/app/values'
import type { Provider } from '@/services/appointments'
import type { BookingLink } from '@/services/bookingSite'
import { encode } from '@/services/http'

export const toValues = (link?: BookingLink) => ({
  id_users_provider: String(link?.id_users_provider ?? '').replace(/^0$/, ''),
  id_services: String(link?.id_services ?? ''),
  language: link?.language || 'english',
  identifier: String(link?.identifier ?? '').trim(),
})

export type LinkValues = ReturnType<typeof toValues>

/**
 * The address that the link will have after the save. It contains a code of the provider. While the providers aren't
 * loaded, returns the stored link's address if the identifier is unchanged, otherwise only the base address.
 */
export function previewOf(values: LinkValues, providers: readonly Provider[] = [], stored?: BookingLink) {
  const base = settings.bookingLinkBase
  const identifier = values.identifier.trim()
  if (!identifier && !values.id_users_provider) return base
  const hash = (providers.find(({ id }) => isSameId(id, values.id_users_provider)) ?? providers[0])?.client_hash
  if (!hash) return (identifier === stored?.identifier && stored.booking_link) || base
  return [base, ...[hash, identifier].filter(Boolean).map(encode)].join('/')
}
