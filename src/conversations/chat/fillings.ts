/*
 * Turns one message into plain text for forwarding: a sender line, a date line, an empty line and
 * the message's own text.
 */
import { serverTime } from '@/app/dateUtils'
import { isFromBusiness } from '@/app/store'
import { isSameId, joinWords } from '@/app/values'
import type { ConversationMessage, Office } from '@/services/records'

/** The text of a forwarded message, starting with its sender and date */
export function forwardedText(message: ConversationMessage, offices: Office[] = []) {
  const office = offices.find(({ officeId }) => isSameId(officeId, message.officeId))
  const sender = isFromBusiness(message)
    ? joinWords(office?.name, office?.officePhoneNumber)
    : joinWords(message.customerFullName, message.customerPhoneNumber)
  // Without a usable time, the date line stays empty, so the text still begins two lines below.
  const day = serverTime(message.sentReceiveDatetime)?.format('M/D/YY') ?? ''
  return `Fwd From: ${sender}\n${day}\n\n${message.messageText ?? ''}`
}
