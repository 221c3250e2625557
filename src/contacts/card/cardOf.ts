import { mayBeSameId } from '@/app/values'
import type { OpenedRecord } from '@/contacts/routes'
import { isSaved } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'

/**
 * What a card shows, from what the server has found for its number. The server is asked by the number alone, which two
 * people of one household or of two clients may share: somebody else's record is never shown, let alone edited.
 */
export function cardOf(opened: OpenedRecord, found?: ContactRecord) {
  const { customerPhoneNumber: mobile, clientId } = opened
  const own = (contact: ContactRecord) => ({ contact, canEdit: true })

  if (!mobile) return own(opened)
  if (!found) return undefined
  if (!isSaved(found)) return own(isSaved(opened) ? opened : { ...found, mobile, clientId })
  if (mayBeSameId(opened.id, found.id) && mayBeSameId(clientId, found.clientId))
    return own({ ...found, clientId: found.clientId ?? clientId })
  if (isSaved(opened)) return own(opened)
  const known: ContactRecord = { firstName: opened.customerFullName, mobile, tags: opened.tags, clientId }
  return { contact: known, canEdit: false }
}
