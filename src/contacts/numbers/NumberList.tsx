import { useGo } from '@/app/navigation/go'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { clientLine } from '@/app/values'
import { Avatar } from '@/app/widgets/Avatar'
import { usePickClient } from '@/calls/usePickClient'
import { contactOptions, ContactsHeader } from '@/contacts/ContactsHeader'
import { ContactView } from '@/contacts/ContactView'
import type { NumberKind } from '@/contacts/routes'
import { RowLine } from '@/frames/ListRow'
import { AddButton, ListScreen } from '@/frames/ListScreen'
import { deleteAction, editAction } from '@/frames/rowActions'
import { useSearch } from '@/frames/useSearch'
import { numberLists, numberOf, numbersChanged, useNumbers } from './numberLists'

export const numberListOf = (forWhat: NumberKind) => () => <NumberList forWhat={forWhat} />

/** The screen of one of the four `numberLists`. */
function NumberList({ forWhat }: { forWhat: NumberKind }) {
  const kind = numberLists[forWhat]
  const { open } = useGo()
  const { isSupport } = useStore('isSupport')
  const { pickClient, clientSheet } = usePickClient()
  const numbers = useNumbers(forWhat)
  const search = useSearch(kind.search)

  const add = () =>
    kind.knowsClients
      ? pickClient((clientId) => open(kind.formRoute, { forWhat: 'ADD_CONTACT', clientId }))
      : open(kind.formRoute)

  return (
    <ListScreen
      header={<ContactsHeader route={kind.route} right={<AddButton label="Add Number" onPress={add} />} />}
      list={numbers}
      idOf={(entry) => kind.idOf(entry) ?? numberOf(entry)}
      search={search}
      searchIn={kind.searchIn}
      leading={(entry) => <Avatar name={kind.nameOf?.(entry)} phone={numberOf(entry)} />}
      row={(entry) => (
        <ContactView
          name={kind.nameOf?.(entry)}
          phone={numberOf(entry)}
          client={isSupport && kind.knowsClients ? clientLine(entry) : ''}
        >
          {kind.rowLines(entry).map(([label, value]) => (
            <RowLine key={label} label={label}>
              {value}
            </RowLine>
          ))}
        </ContactView>
      )}
      nameOf={(entry) => kind.nameOf?.(entry) || numberOf(entry)}
      onPress={(item) => open('ContactDetail', { forWhat, item })}
      openAs="item"
      actions={(data) => [
        kind.update !== undefined && editAction(() => open(kind.formRoute, { forWhat: 'EDIT_CONTACT', data })),
        deleteAction({ ...kind.removal(data), changed: numbersChanged, done: '' }),
      ]}
      empty={{
        icon: contactOptions[kind.route].icon,
        title: kind.empty,
        button: { title: strings.AddNew, onPress: add },
      }}
    >
      {clientSheet}
    </ListScreen>
  )
}
