import { fullName } from '@/app/values'
import { inBackground, runCall } from '@/calls/runCall'
import { firstNumber } from '@/contacts/contact'
import { contactSaved, contactsChanged } from '@/contacts/queries'
import { changeCustomer } from '@/conversations'
import { getContactDetail, isSaved, numbersOf } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'
import { cardOf } from './cardOf'

/**
 * Loads a saved contact again, because the server changes the format of phone numbers, and conversations have the
 * server's format. Resolves to `sent` if that fails.
 */
async function loadSaved(sent: ContactRecord) {
  const customerPhoneNumber = firstNumber(sent)
  let stored = sent
  const onFound = (found: ContactRecord) => {
    const card = isSaved(found) ? cardOf({ ...sent, customerPhoneNumber }, found) : undefined
    if (card?.canEdit) stored = card.contact
  }
  await runCall(getContactDetail(customerPhoneNumber), onFound, inBackground)
  return stored
}

/** Updates everything that shows a contact after it was saved: conversations, open cards and lists. */
export async function afterSave(before: ContactRecord, sent: ContactRecord) {
  const refetching = contactsChanged()
  const now = await loadSaved(sent)
  const mobile = firstNumber(now)
  const change = { customerFullName: fullName(now), tags: now.tags ?? [] }
  // If the number belonged to no contact before, its conversation keeps that number, even if the new contact has
  // another.
  const oldMobile = (isSaved(before) && before.mobile) || mobile

  await changeCustomer(
    { customerPhoneNumber: oldMobile, clientId: now.clientId },
    oldMobile === mobile ? change : { ...change, customerPhoneNumber: mobile },
  )
  // Conversations with the contact's other numbers get the new name too, unless they have another person's name.
  for (const customerPhoneNumber of numbersOf(now).slice(1)) {
    await changeCustomer({ customerPhoneNumber, clientId: now.clientId, customerFullName: fullName(before) }, change)
  }
  contactSaved.set({ before, now })
  await refetching
}
