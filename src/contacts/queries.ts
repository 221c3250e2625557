import { skipToken, useQuery, type InfiniteData } from '@tanstack/react-query'
import { signal } from '@/app/signal'
import { changed, customersChanged } from '@/calls/changed'
import { keys } from '@/calls/keys'
import { changeData, queryClient } from '@/calls/queries'
import { dataOf } from '@/calls/runCall'
import { usePagedList, type Page } from '@/frames/usePagedList'
import { getAllTypeContacts, getContactDetail, PAGE_SIZE, type ContactFilterDict } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'
import { firstNumber } from './contact'

const LISTS = [...keys.contacts, 'list']
const CARDS = [...keys.contacts, 'card']

type Pages = InfiniteData<Page<ContactRecord>>

export const idOf = ({ id }: ContactRecord) => String(id)

export const useContacts = (filter: ContactFilterDict, searchKey: string) =>
  usePagedList({
    queryKey: [...LISTS, filter],
    sought: searchKey,
    idOf,
    async page(pageNum) {
      const { contacts, total } = await dataOf(getAllTypeContacts({ pageNum, searchKey }, filter))
      // The contact's card is opened by this number.
      const rows = contacts.map((contact) => ({ ...contact, customerPhoneNumber: firstNumber(contact) }))
      return { rows, total, hasMore: Math.max(rows.length, pageNum * PAGE_SIZE) < total }
    },
  })

export const cardKey = (phoneNumber: string) => [...CARDS, phoneNumber]

/** Read anew at every visit: an edit starts from it. */
export const useContact = (phoneNumber: string) =>
  useQuery({
    queryKey: cardKey(phoneNumber),
    queryFn: phoneNumber ? () => dataOf(getContactDetail(phoneNumber)) : skipToken,
    gcTime: 0,
  })

/** The last edit, for the cards that are open: they go on with the contact's new number. */
export const contactSaved = signal<{ before: ContactRecord; now: ContactRecord } | undefined>(undefined)

const changePages = (change: (all: Pages) => Pages) => changeData<Pages>({ queryKey: LISTS }, change)

/** The lists start over with their first page. Tags count their contacts, so they follow too. */
export function contactsChanged() {
  changePages(({ pages, pageParams }) => ({ pages: pages.slice(0, 1), pageParams: pageParams.slice(0, 1) }))
  void changed(keys.tags)
  return changed(keys.contacts)
}

/** For a change of which the conversations learn in no other way: their next edit would save old tags back. */
export function contactsAndCustomersChanged() {
  customersChanged()
  return contactsChanged()
}

/** The loaded rows take the value where they stand. */
export async function fieldChanged(contacts: readonly ContactRecord[], change: Record<string, string>) {
  const ids = new Set(contacts.map(idOf))
  const withValue = (row: ContactRecord) =>
    ids.has(idOf(row)) ? { ...row, customFields: { ...row.customFields, ...change } } : row
  // A page that is on its way would bring back the rows as they were when it was asked for.
  await queryClient.cancelQueries({ queryKey: LISTS, predicate: ({ state }) => state.data !== undefined })
  changePages((all) => ({ ...all, pages: all.pages.map((page) => ({ ...page, rows: page.rows.map(withValue) })) }))
  await changed(CARDS)
}
