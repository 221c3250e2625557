import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { closeEditorsAnd, useDetailPane, useGo } from '@/app/navigation/go'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { OptionsView } from '@/app/widgets/ChoiceDialog'
import { tagChoices } from '@/app/widgets/choices'
import { IconButton } from '@/app/widgets/IconButton'
import { KeepClear } from '@/app/widgets/KeepClear'
import { Pending } from '@/app/widgets/Pending'
import { Text } from '@/app/widgets/Text'
import { ownAccount, useAllTags } from '@/calls/lists'
import { contactsAndCustomersChanged, fieldChanged, idOf } from '@/contacts/queries'
import type { OpenedRecord } from '@/contacts/routes'
import { perform, type ServerAction } from '@/frames/perform'
import type { Selection } from '@/frames/useSelection'
import { deleteContacts, updateFieldForCustomers, updateTagForCustomers } from '@/services/contacts'
import { ContactBulkEditView } from './ContactBulkEditView'

/** The toolbar with the actions for all selected contacts. A successful change ends the selection. */
export function BulkActions({ selection }: { selection: Selection<OpenedRecord> }) {
  const { open } = useGo()
  const detail = useDetailPane()
  const { user } = useStore('user')
  const tags = useAllTags(ownAccount)
  const [asking, setAsking] = useState<'tags' | 'field'>()
  const [ticked, setTicked] = useState<string[]>([])
  const close = () => setAsking(undefined)

  const contacts = selection.records
  const ids = contacts.map(idOf).join(',')

  // On tablets, one of the selected contacts may be open in the detail pane.
  const openContact = detail.params?.user as OpenedRecord | undefined
  const isOpenSelected = openContact !== undefined && selection.has(openContact)

  async function change(action: ServerAction) {
    await new Promise<void>((resolve) =>
      closeEditorsAnd('UserEdit', ({ user }) => selection.has(user as OpenedRecord), resolve),
    )
    const isDone = await perform({ changed: contactsAndCustomersChanged, ...action })
    if (isDone) selection.end()
    return isDone
  }

  const sendText = () => open('SendGroupText', { forWhat: 'CONTACT', data: contacts, clearContactCache: selection.end })

  const assignTags = () => {
    close()
    void change({ send: () => updateTagForCustomers({ tagId: ticked.join(','), customerIds: ids }) })
  }

  const setField = (value: Record<string, string>) =>
    void change({
      question: `Are you sure you want to update any for ${contacts.length} contacts?`,
      send: () => updateFieldForCustomers(ids, value),
      changed: () => fieldChanged(contacts, value),
    })

  async function remove() {
    const isDeleted = await change({
      question: 'Are you sure want to delete the selected contacts?',
      answers: { kind: 'destroys' },
      send: () => deleteContacts(ids),
      done: 'Delete contacts successfully',
    })
    if (!isDeleted) selection.deleteFailed()
    else if (isOpenSelected) detail.clear()
  }

  if (contacts.length === 0) return null
  return (
    <Pending isPending={selection.isPending}>
      <KeepClear style={styles.bar}>
        <Text as="name" numberOfLines={1} style={styles.count}>
          {contacts.length} selected
        </Text>
        {Number(user.groupTextLimit) > 0 && (
          <IconButton icon="paper-plane" label={strings.SendGroupText} color={color.themeBlue} onPress={sendText} />
        )}
        <IconButton icon="tag" label="Assign Tags" color={color.themeBlue} onPress={() => setAsking('tags')} />
        <IconButton icon="pen" label="Set a Field" color={color.themeBlue} onPress={() => setAsking('field')} />
        <IconButton icon="trash-alt" label="Delete Contacts" color={color.redStrong} onPress={() => void remove()} />

        {asking === 'field' && <ContactBulkEditView onPressSave={setField} onPressClose={close} />}
        {asking === 'tags' && (
          <OptionsView
            title={strings.SelectTag}
            choices={tagChoices(tags)}
            value={ticked}
            onChange={setTicked}
            onSubmit={assignTags}
            onClose={close}
          />
        )}
      </KeepClear>
    </Pending>
  )
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.l,
    padding: space.xs,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
    backgroundColor: color.themeLightGray,
  },
  count: { flex: 1 },
})
