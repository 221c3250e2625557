import type { Id, Sparse } from './records'
import {
  dataList,
  del,
  get,
  ofClients,
  post,
  type Reply,
  type ServiceResult,
  showsReplyMessage,
  unconfirmedWarning,
} from './send'

/**
 * The account's lists of numbers: do-not-text, wrong, blocked and restricted. Dates are strings, shown as the server
 * sends them.
 */

type OfClient = Sparse<{ clientId: Id; clientName: string }>

export type DntNumber = { dntId: Id } & Sparse<{
  phoneNumber: string
  createdBy: string
  requestSource: string
  dntAddedDate: string
  /** Only a pause has an end date; "do not text" is permanent. */
  dntExpirationDate: string
}>

export type WrongNumber = { wrongNumberId: Id } & OfClient &
  Sparse<{
    wrongPhoneNumber: string
    customerName: string
    createdBy: string
    requestSource: string
    createdDate: string
  }>

export type BlockedNumber = { id: Id } & OfClient &
  Sparse<{ phoneNumber: string; reason: string; createdBy: string; createdAt: string; customerName: string }>

export type RestrictedNumber = { restrictedPhoneId: Id } & OfClient &
  Sparse<{ phoneNumber: string; firstName: string; lastName: string; reason: string; addedDate: string }>

/** An entry of any of the four lists */
export type NumberEntry = Partial<DntNumber & WrongNumber & BlockedNumber & RestrictedNumber>

const added = { ...showsReplyMessage, onceOnly: unconfirmedWarning('number', 'the list') }

type ForClient = { clientId?: Id }

export const getAllDNTNumbers = () => get('getAllDntNumbersForClient', {}, { data: dataList<DntNumber> })

export const addDNTNumber = (adddntnumber: string) => post('addNumberToDNTList', { adddntnumber }, added)

export const removeDNTNumber = (removedntnumber: string) =>
  post('removeNumberFromDNTList', { removedntnumber }, showsReplyMessage)

/** For calls that put the reason for a refusal into `userMessage`, not into `message`. */
async function withUserMessage(call: Promise<ServiceResult<Reply>>) {
  const result = await call
  return { ...result, message: result.data.userMessage ?? '' }
}

export const getAllWrongNumbers = () => get('getAllWrongNumbersForClient', ofClients(), { data: dataList<WrongNumber> })

export const addWrongNumber = (fields: { customerName: string; customerNumber: string } & ForClient) =>
  withUserMessage(post<Reply>('addWrongNumber', fields, { onceOnly: added.onceOnly }))

export const updateWrongNumber = (
  fields: { wrongNumberId?: Id } & ForClient,
  body: { customerName: string; wrongPhoneNumber: string },
) => withUserMessage(post<Reply>('updateWrongNumberDetails', fields, { body }))

export const deleteWrongNumber = (fields: { phoneNumber: string; customerName: string }) =>
  post('clearWrongNumber', fields, showsReplyMessage)

export const getAllDoNotReceiveNumbers = () =>
  get('getAllDoNotReceiveNumbers', ofClients(), { data: dataList<BlockedNumber> })

type Block = { reason: string; phone: string } & ForClient

export const addDNRNumber = (fields: Block) => post('addDoNotReceiveNumber', fields, added)

export const updateDNRNumber = (fields: Block & { doNotReceiveId?: Id }) =>
  post('updateDoNotReceiveNumber', fields, showsReplyMessage)

export const deleteDNRNumber = (doNotReceiveId?: Id) =>
  del('deleteDoNotReceiveNumber', { doNotReceiveId }, showsReplyMessage)

export const getAllRestrictedNumbers = () =>
  get('getAllRestrictedNumbersForClient', ofClients(), { data: dataList<RestrictedNumber> })

export const addRestrictedNumber = (fields: { reason: string; phoneNumber: string } & ForClient) =>
  post('addToRestricted', fields, added)

export const deleteRestrictNumber = (restrictedPhoneId?: Id) =>
  del('deleteRestrictedNumber', { restrictedPhoneId }, showsReplyMessage)
