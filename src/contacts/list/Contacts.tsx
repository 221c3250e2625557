import { useEffect, useEffectEvent, useState } from 'react'
import { closeEditorsAnd, useDetailPane, useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { clientLine, fullName } from '@/app/values'
import { Avatar } from '@/app/widgets/Avatar'
import { Button } from '@/app/widgets/Buttons'
import { BackButton, FilterButton } from '@/app/widgets/Frame'
import { usePickClient } from '@/calls/usePickClient'
import { firstNumber } from '@/contacts/contact'
import { ContactsHeader } from '@/contacts/ContactsHeader'
import { ContactView } from '@/contacts/ContactView'
import { contactsAndCustomersChanged, idOf, useContacts } from '@/contacts/queries'
import type { OpenedRecord } from '@/contacts/routes'
import { SelectAll } from '@/contacts/SelectAll'
import { AddButton, ListScreen } from '@/frames/ListScreen'
import { deleteAction, editAction, type RowAction } from '@/frames/rowActions'
import { useSearch } from '@/frames/useSearch'
import { useSelection } from '@/frames/useSelection'
import { deleteContact } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'
import { BulkActions } from './BulkActions'
import { toFilterDict, type ContactFilterCriterion } from './contactFilter'
import { ContactFilterView } from './ContactFilterView'

/** The contact list. If it was opened from a tag, it starts with a search for this tag. */
export function Contacts() {
  const tag = useParams<'Contacts'>()?.data
  const { open } = useGo()
  const { isSupport } = useStore('isSupport')
  const { pickClient, clientSheet } = usePickClient()
  const [filters, setFilters] = useState<ContactFilterCriterion[]>([])
  const [isFilterOpen, setFilterOpen] = useState(false)
  const search = useSearch(strings.SearchContacts, tag?.tagName ?? '')
  const detail = useDetailPane()
  const filterDict = toFilterDict(filters)
  const filterCount = Object.keys(filterDict).length
  const contacts = useContacts(filterDict, search.settledText)
  const selection = useSelection<OpenedRecord>(idOf, contacts)

  const add = () => pickClient((clientId) => open('UserEdit', { forWhat: 'NEW_CONTACT', user: {}, clientId }))
  const view = (user: OpenedRecord) => open('UserInfo', { user })

  function deletion(user: OpenedRecord): RowAction {
    const action = deleteAction({
      question: `Do you want to delete contact ${firstNumber(user) || fullName(user)}?`,
      send: () => deleteContact(idOf(user)),
      changed: contactsAndCustomersChanged,
    })
    const isEdited = (editor: { user: ContactRecord }) => idOf(editor.user) === idOf(user)
    const run = () => new Promise((resolve) => closeEditorsAnd('UserEdit', isEdited, () => resolve(action.run())))
    return { ...action, run }
  }

  function apply(criteria: ContactFilterCriterion[]) {
    setFilterOpen(false)
    setFilters(criteria)
    if (JSON.stringify(toFilterDict(criteria)) === JSON.stringify(filterDict)) void contacts.refetch()
  }

  // On tablets, the user can change the selection while writing a group text beside the list. Update its recipients.
  const ticked = selection.records.map((contact) => `${idOf(contact)}:${contact.mobile}`).join()
  const updateRecipients = useEffectEvent(() => {
    if (detail.params?.forWhat === 'CONTACT') detail.update('SendGroupText', { data: selection.records })
  })
  useEffect(() => updateRecipients(), [ticked])

  const buttons = selection.isOn ? (
    <Button title={strings.Cancel} onPress={selection.end} />
  ) : (
    <>
      <FilterButton label={strings.FilterContacts} count={filterCount} onPress={() => setFilterOpen(true)} />
      <AddButton label={strings.NewContact} onPress={add} />
    </>
  )

  return (
    <ListScreen
      header={<ContactsHeader route="Contacts" left={tag && <BackButton />} right={buttons} />}
      list={contacts}
      idOf={idOf}
      search={search}
      selection={selection}
      toolbar={<SelectAll selection={selection} rows={contacts.data} />}
      leading={(contact) => <Avatar name={fullName(contact)} phone={firstNumber(contact)} />}
      row={(contact) => (
        <ContactView
          name={fullName(contact)}
          phone={firstNumber(contact)}
          client={isSupport ? clientLine(contact) : ''}
          tags={contact.tags}
        />
      )}
      nameOf={(contact) => fullName(contact) || firstNumber(contact)}
      onPress={view}
      onLongPress={() => selection.select()}
      openAs="user"
      actions={(user) => [
        editAction(() => open('UserEdit', { forWhat: 'EDIT_CONTACT', user })),
        { key: 'INFO', icon: 'info-circle', title: strings.Info, run: () => view(user) },
        deletion(user),
      ]}
      empty={
        filterCount > 0
          ? { icon: 'filter', title: 'No contact fits this filter' }
          : { icon: 'address-book', title: 'No contacts yet', button: { title: strings.AddNew, onPress: add } }
      }
    >
      {selection.isOn && <BulkActions selection={selection} />}
      {isFilterOpen && (
        <ContactFilterView filters={filters} onPressApply={apply} onPressClose={() => setFilterOpen(false)} />
      )}
      {clientSheet}
    </ListScreen>
  )
}
