import { strings } from '@/app/strings'
import { cleanNumber } from '@/app/stringUtils'
import { fullName, joinWords } from '@/app/values'
import { changed, customersChanged } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import type { NumberKind } from '@/contacts/routes'
import type { ServerAction } from '@/frames/perform'
import type { Texts } from '@/frames/useSearch'
import * as calls from '@/services/numberLists'
import type { NumberEntry } from '@/services/numberLists'
import type { Id } from '@/services/records'
import type { ServiceResult } from '@/services/send'

/** The fields of the forms. They have the same names as in the server's entries. */
export type NumberValues = Record<'phoneNumber' | 'reason' | 'customerName' | 'wrongPhoneNumber', string>

type Line = readonly [label: string, value: string | null | undefined]
type Question = Pick<ServerAction, 'question' | 'answers'>
type Sent = Promise<ServiceResult>

/** How a list of special numbers (do-not-text, wrong, blocked, restricted) differs from the others */
export type NumberListKind = {
  route: 'DNTContacts' | 'WrongContacts' | 'BlockedContacts' | 'RestrictedContacts'
  formRoute: 'AddDNTContacts' | 'AddWrongContacts' | 'AddBlockContacts' | 'AddRestrictContacts'
  /** The title of the form and of the details */
  title: string
  search: string
  empty: string
  /** Whether entries belong to a client. Support users then see it, and choose it for new entries. */
  knowsClients: boolean
  load: () => Promise<ServiceResult<NumberEntry[]>>
  idOf: (entry: NumberEntry) => Id | undefined
  /** The customer's name, if the list's entries have one to show */
  nameOf?: (entry: NumberEntry) => string
  searchIn: (entry: NumberEntry) => Texts
  rowLines: (entry: NumberEntry) => Line[]
  detailLines: (entry: NumberEntry) => Line[]
  removal: (entry: NumberEntry) => ServerAction
  fields: (keyof NumberValues)[]
  beforeSaving?: Question
  add: (values: NumberValues, clientId?: string) => Sent
  update?: (values: NumberValues, entry: NumberEntry) => Sent
}

export const numberOf = (entry: NumberEntry) => entry.wrongPhoneNumber ?? entry.phoneNumber ?? ''

/** The texts for the search: the number with and without brackets and spaces. */
const numberTexts = (entry: NumberEntry) => [numberOf(entry), cleanNumber(numberOf(entry))]

const confirmation = (question: string, no = strings.No): Question => ({
  question,
  answers: { no: no.toUpperCase(), yes: strings.Yes.toUpperCase() },
})

export const numberLists: Record<NumberKind, NumberListKind> = {
  DNT_CONTACT: {
    route: 'DNTContacts',
    formRoute: 'AddDNTContacts',
    title: strings.DoNotText,
    search: strings.SearchDNTNumbers,
    empty: 'Everybody may be texted',
    knowsClients: false,
    load: calls.getAllDNTNumbers,
    idOf: (entry) => entry.dntId,
    searchIn: numberTexts,
    rowLines: (entry) => [
      [strings.CreatedBy, entry.createdBy],
      [strings.RequestSource, entry.requestSource],
    ],
    detailLines: (entry) => [
      [strings.PhoneNumber, entry.phoneNumber],
      [strings.CreatedBy, entry.createdBy],
      [strings.RequestSource, entry.requestSource],
      [strings.Created, entry.dntAddedDate],
      [strings.Expires, entry.dntExpirationDate],
    ],
    removal: (entry) => ({
      ...confirmation(strings.AreYouSure, strings.Cancel),
      send: () => calls.removeDNTNumber(numberOf(entry)),
    }),
    fields: ['phoneNumber'],
    beforeSaving: confirmation(strings.AreYouSure, strings.Cancel),
    add: ({ phoneNumber }) => calls.addDNTNumber(phoneNumber),
  },

  WRONG_CONTACT: {
    route: 'WrongContacts',
    formRoute: 'AddWrongContacts',
    title: strings.WrongNumber,
    search: strings.SearchWrongNumbers,
    empty: 'No wrong numbers',
    knowsClients: true,
    load: calls.getAllWrongNumbers,
    idOf: (entry) => entry.wrongNumberId,
    nameOf: (entry) => joinWords(entry.customerName),
    searchIn: (entry) => [entry.customerName, ...numberTexts(entry)],
    rowLines: (entry) => [[strings.CreatedBy, entry.createdBy]],
    detailLines: (entry) => [
      [strings.Name, entry.customerName],
      [strings.PhoneNumber, entry.wrongPhoneNumber],
      [strings.CreatedBy, entry.createdBy],
      [strings.RequestSource, entry.requestSource],
      [strings.Created, entry.createdDate],
    ],
    removal: (entry) => ({
      ...confirmation(strings.AreYouSureWantToDelete),
      send: () => calls.deleteWrongNumber({ phoneNumber: numberOf(entry), customerName: entry.customerName ?? '' }),
    }),
    fields: ['customerName', 'wrongPhoneNumber'],
    add: ({ customerName, wrongPhoneNumber }, clientId) =>
      calls.addWrongNumber({ customerName, customerNumber: wrongPhoneNumber, clientId }),
    update: ({ customerName, wrongPhoneNumber }, { wrongNumberId, clientId }) =>
      calls.updateWrongNumber({ wrongNumberId, clientId: clientId || undefined }, { customerName, wrongPhoneNumber }),
  },

  BLOCK_CONTACT: {
    route: 'BlockedContacts',
    formRoute: 'AddBlockContacts',
    title: 'Blocked Number',
    search: strings.SearchBlockedNumbers,
    empty: 'No blocked numbers',
    knowsClients: true,
    load: calls.getAllDoNotReceiveNumbers,
    idOf: (entry) => entry.id,
    searchIn: (entry) => [entry.customerName, ...numberTexts(entry)],
    rowLines: (entry) => [[strings.Reason, entry.reason]],
    detailLines: (entry) => [
      [strings.PhoneNumber, entry.phoneNumber],
      [strings.Reason, entry.reason],
      [strings.CreatedBy, entry.createdBy],
      [strings.Created, entry.createdAt],
    ],
    removal: (entry) => ({
      ...confirmation(strings.AreYouSureWantToDelete),
      send: () => calls.deleteDNRNumber(entry.id),
    }),
    fields: ['phoneNumber', 'reason'],
    beforeSaving: confirmation(strings.AreYouSureWantToSave),
    add: ({ reason, phoneNumber }, clientId) => calls.addDNRNumber({ reason, phone: phoneNumber, clientId }),
    update: ({ reason, phoneNumber }, { id, clientId }) =>
      calls.updateDNRNumber({ reason, phone: phoneNumber, doNotReceiveId: id, clientId: clientId || undefined }),
  },

  RESTRICT_CONTACT: {
    route: 'RestrictedContacts',
    formRoute: 'AddRestrictContacts',
    title: 'Restricted Number',
    search: strings.SearchRestrictedNumbers,
    empty: 'No restricted numbers',
    knowsClients: true,
    load: calls.getAllRestrictedNumbers,
    idOf: (entry) => entry.restrictedPhoneId,
    nameOf: fullName,
    searchIn: (entry) => [fullName(entry), ...numberTexts(entry)],
    rowLines: () => [],
    detailLines: (entry) => [
      [strings.Name, fullName(entry)],
      [strings.PhoneNumber, entry.phoneNumber],
      [strings.Reason, entry.reason],
      [strings.Created, entry.addedDate],
    ],
    removal: (entry) => ({
      ...confirmation(`Are you sure you want to remove ${numberOf(entry)} from Restricted Numbers?`),
      send: () => calls.deleteRestrictNumber(entry.restrictedPhoneId),
    }),
    fields: ['phoneNumber', 'reason'],
    beforeSaving: confirmation(strings.AreYouSureWantToSave),
    add: ({ reason, phoneNumber }, clientId) => calls.addRestrictedNumber({ reason, phoneNumber, clientId }),
  },
}

export const useNumbers = (kind: NumberKind) =>
  useQuery({ queryKey: [...keys.numberLists, kind], queryFn: () => dataOf(numberLists[kind].load()) })

/** Refetches all four lists, because a change to one can affect the others: a blocked number can't be texted either. */
export function numbersChanged() {
  customersChanged()
  return changed(keys.numberLists)
}
