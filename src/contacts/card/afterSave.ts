import { fullName } from '@/app/values'
import { quietly, runCall } from '@/calls/runCall'
import { firstNumber, numbersOf } from '@/contacts/contact'
import { contactSaved, contactsChanged } from '@/contacts/queries'
import { changeCustomer } from '@/conversations'
import { getContactDetail, isSaved } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'
import { cardOf } from './cardOf'

/** The server has its own way to write a number, and files the customer's texts under that. */
async function readBack(sent: ContactRecord) {
  const customerPhoneNumber = firstNumber(sent)
  let stored = sent
  const take = (found: ContactRecord) => {
    const card = isSaved(found) ? cardOf({ ...sent, customerPhoneNumber }, found) : undefined
    if (card?.canEdit) stored = card.contact
  }
  await runCall(getContactDetail(customerPhoneNumber), take, quietly)
  return stored
}

/** Has all that shows a contact follow its save: conversations, cards and lists. */
export async function afterSave(before: ContactRecord, sent: ContactRecord) {
  const now = await readBack(sent)
  const mobile = firstNumber(now)
  const change = { customerFullName: fullName(now), tags: now.tags ?? [] }
  // A number that was no contact keeps its conversation, whatever mobile the new contact has got.
  const oldMobile = (isSaved(before) && before.mobile) || mobile

  await changeCustomer(
    { customerPhoneNumber: oldMobile, clientId: now.clientId },
    oldMobile === mobile ? change : { ...change, customerPhoneNumber: mobile },
  )
  // A conversation under one of the other numbers bears the contact's name too, unless it bears somebody else's.
  for (const customerPhoneNumber of numbersOf(now).slice(1)) {
    await changeCustomer({ customerPhoneNumber, clientId: now.clientId, customerFullName: fullName(before) }, change)
  }
  contactSaved.set({ before, now })
  await contactsChanged()
}
