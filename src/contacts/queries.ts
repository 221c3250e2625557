import { skipToken } from '@tanstack/react-query'
import { signal } from '@/app/signal'
import { changed, customersChanged } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { changeData } from '@/calls/queries'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { dropLaterPages, usePagedList, type Page } from '@/frames/usePagedList'
import { getAllTypeContacts, getContactDetail, PAGE_SIZE, type ContactFilterDict } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'
import { firstNumber } from './contact'

const LISTS = [...keys.contacts, 'list']
const CARDS = [...keys.contacts, 'card']

export const idOf = ({ id }: ContactRecord) => String(id)

export const useContacts = (filter: ContactFilterDict, searchText: string) =>
  usePagedList({
    queryKey: [...LISTS, filter],
    searchText,
    idOf,
    async page(pageNum, searchKey) {
      const { contacts, total } = await dataOf(getAllTypeContacts({ pageNum, searchKey }, filter))
      // `UserInfo` loads the contact's card by this number.
      const rows = contacts.map((contact) => ({ ...contact, customerPhoneNumber: firstNumber(contact) }))
      return { rows, total, hasMore: Math.max(rows.length, pageNum * PAGE_SIZE) < total }
    },
  })

export const cardKey = (phoneNumber: string) => [...CARDS, phoneNumber]

/** Loads a contact by number. Not cached (`gcTime: 0`), because the editor must start with the current values. */
export const useContact = (phoneNumber: string) =>
  useQuery({
    queryKey: cardKey(phoneNumber),
    queryFn: phoneNumber ? () => dataOf(getContactDetail(phoneNumber)) : skipToken,
    gcTime: 0,
  })

/** The last saved contact. Open cards use it to follow a contact whose number has changed. */
export const contactSaved = signal<{ before: ContactRecord; now: ContactRecord } | undefined>(undefined)

/**
 * Call this after changing contacts. The lists keep only their first page and refetch it. So do the tags, which show
 * how many contacts they have.
 */
export function contactsChanged() {
  dropLaterPages(LISTS)
  void changed(keys.tags)
  return changed(keys.contacts)
}

/**
 * Like `contactsChanged`, but also refetches the conversations. Otherwise, editing a customer's tags there would save
 * old tags again.
 */
export function contactsAndCustomersChanged() {
  customersChanged()
  return contactsChanged()
}

/** Call this after setting a custom field of several contacts. Changes the loaded rows in place, without a refetch. */
export async function fieldChanged(contacts: readonly ContactRecord[], change: Record<string, string>) {
  const ids = new Set(contacts.map(idOf))
  const withValue = (row: ContactRecord) =>
    ids.has(idOf(row)) ? { ...row, customFields: { ...row.customFields, ...change } } : row
  changeData<Page<ContactRecord>>({ queryKey: LISTS }, (page) => ({ ...page, rows: page.rows.map(withValue) }))
  await changed(CARDS)
}
