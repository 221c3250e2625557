import { fullName } from '@/app/values'
import { contactSaved, contactsChanged } from '@/contacts/queries'
import { changeCustomer } from '@/conversations'
import { isSaved, numbersOf } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'

/** Formats a typed number like another one, as the server does: "5550109999" becomes "(555) 010-9999". */
function inFormatOf(example: string, typed: string) {
  const digits = typed.match(/\d/g) ?? []
  return example.match(/\d/g)?.length === digits.length ? example.replace(/\d/g, () => digits.shift() ?? '') : typed
}

/** Updates everything that shows a contact after it was saved: conversations, open cards and lists. */
export async function afterSave(before: ContactRecord, sent: ContactRecord) {
  void contactsChanged()
  const mobile = inFormatOf(before.mobile ?? '', sent.mobile ?? '')
  const now = { ...sent, mobile }
  const change = { customerFullName: fullName(now), tags: now.tags ?? [] }
  // If the number belonged to no contact before, its conversation keeps that number, even if the new contact has
  // another.
  const oldMobile = (isSaved(before) && before.mobile) || mobile
  contactSaved.set({ before, now })

  await changeCustomer(
    { customerPhoneNumber: oldMobile, clientId: now.clientId },
    oldMobile === mobile ? change : { ...change, customerPhoneNumber: mobile },
  )
  // Conversations with the contact's other numbers get the new name too, unless they have another person's name.
  for (const customerPhoneNumber of numbersOf(now).slice(1)) {
    await changeCustomer({ customerPhoneNumber, clientId: now.clientId, customerFullName: fullName(before) }, change)
  }
}
