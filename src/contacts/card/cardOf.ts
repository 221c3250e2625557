import { mayBeSameId } from '@/app/values'
import type { OpenedRecord } from '@/contacts/routes'
import { isSaved } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'

/**
 * Returns the contact that a card shows, and whether it can be edited. `found` is the server's result for the phone
 * number. It may be another person's record, because members of a household or customers of two clients can share a
 * number. The card then shows what the app knows from `opened` instead. Returns undefined while `found` is loading.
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
