import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { listOf } from '@/app/navigation/listedRecords'
import { useParams } from '@/app/navigation/routes'
import { useOnSignal } from '@/app/signal'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { fullName, isSameId } from '@/app/values'
import { Avatar } from '@/app/widgets/Avatar'
import { Button } from '@/app/widgets/Buttons'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { useCall } from '@/app/widgets/IOSCall'
import { Section } from '@/app/widgets/Layout'
import { NotLoaded } from '@/app/widgets/ListFaces'
import { Pending } from '@/app/widgets/Pending'
import { TagChips } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { useCustomFieldSchema } from '@/calls/accountLists'
import { refetchQuietly } from '@/calls/queries'
import { runRead } from '@/calls/runCall'
import { firstNumber } from '@/contacts/contact'
import { cardKey, contactSaved, idOf, useContact } from '@/contacts/queries'
import type { OpenedRecord } from '@/contacts/routes'
import { useUpToDate } from '@/frames/useUpToDate'
import { getContactDetail, isSaved } from '@/services/contacts'
import type { ContactRecord } from '@/services/records'
import { cardOf } from './cardOf'
import { Fields, Mobile, Portrait, PORTRAIT_SIZE } from './ContactWidgets'

/** The screen with the details of a contact, or of a phone number that isn't a contact yet. */
export function UserInfo() {
  const { user } = useParams<'UserInfo'>()
  const { open } = useGo()
  const [saved, setSaved] = useState<{ before: OpenedRecord; now: OpenedRecord }>()
  // After a save, the saved contact is used until the contact list has been refetched and passes a new `user`.
  const isSavedHere = saved?.before === user
  const opened = isSavedHere ? saved.now : user
  // The server finds a contact only by its number. If a colleague has changed that, the contact is still in the list.
  const list = listOf(opened)
  const number = opened.customerPhoneNumber
  const { data, isPending, isError, isFetching, refetch } = useContact(number)
  // The list may have been refetched before the card.
  const isNewer = isPending && (isSavedHere || (saved && list?.now() === user))
  const { contact, canEdit } = cardOf(opened, isNewer ? opened : data) ?? {}
  const remember = useUpToDate<ContactRecord>({
    data,
    recordsIn(found) {
      const listed = (list?.now() ?? opened) as OpenedRecord
      return [{ ...cardOf(listed, found as ContactRecord)?.contact }]
    },
    refreshOne: () => Promise.all([refetchQuietly({ queryKey: cardKey(number) }), list?.refresh({ forEditor: false })]),
    idOf,
  })

  useOnSignal(contactSaved, (last) => {
    const { before, now } = last ?? {}
    if (!contact || !before || !now) return
    if (isSaved(contact) ? isSameId(contact.id, before.id) : contact.mobile === before.mobile)
      setSaved({
        before: user,
        now: { ...now, officeId: opened.officeId, customerPhoneNumber: firstNumber(now) },
      })
  })

  const openEditor = (user: ContactRecord) => open('UserEdit', { forWhat: 'EDIT_CONTACT', user })
  const edit = () => {
    if (!contact) return
    if (contact !== opened) remember(contact)
    if (isSaved(contact)) openEditor(contact)
    // A colleague may have saved this number as a contact in the meantime.
    else void runRead(getContactDetail(number), (found) => openEditor(cardOf(opened, found)?.contact ?? contact))
  }
  const text = (customerPhoneNumber: string, { clientId, officeId, tags, ...names }: ContactRecord) =>
    open('Chat', {
      data: {
        customerPhoneNumber,
        clientId,
        tags,
        officeId: opened.officeId ?? officeId,
        customerFullName: fullName(names),
      },
      from: 'user_info',
    })

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={strings.Contact}
        left={<BackButton />}
        right={<Button title={strings.Edit} disabled={!canEdit || isFetching} onPress={edit} />}
      />
      {contact ? (
        <Pending isPending={isPending && data !== undefined && !isNewer} style={styles.card}>
          <Card contact={contact} canEdit={canEdit} onPressMessage={(number) => text(number, contact)} />
        </Pending>
      ) : (
        <NotLoaded what="This contact" query={{ isError, isFetching, refetch }} />
      )}
    </ContainerComponent>
  )
}

/** Leaves out the rows without a value. */
const filled = (rows: (readonly [title: string, value: string | null | undefined])[]) =>
  rows.flatMap(([title, value]) => (String(value ?? '').trim() ? [{ title, detail: String(value) }] : []))

type CardProps = { contact: ContactRecord; canEdit?: boolean; onPressMessage: (number: string) => void }

function Card({ contact, canEdit, onPressMessage }: CardProps) {
  const { call, callSheet } = useCall()
  const schema = useCustomFieldSchema().data
  const values = contact.customFields ?? {}
  const phones = filled([
    [strings.HomePhone, contact.homePhone],
    [strings.Mobile, contact.mobile],
    [strings.WorkPhone, contact.workPhone],
    [strings.AltPhone, contact.altPhone],
  ])
  const others = filled([
    [strings.Email, contact.email],
    [strings.Notes, contact.notes],
  ])
  const customFields = filled(Object.keys(schema ?? values).map((name) => [name, values[name]]))

  return (
    <FormBody>
      <Portrait title={fullName(contact)}>
        <Avatar name={fullName(contact)} phone={firstNumber(contact)} size={PORTRAIT_SIZE} />
      </Portrait>
      {!canEdit && (
        <Text as="preview" style={styles.note}>
          A contact of another client has the same number, so this one can’t be edited here. Look for it under Contacts.
        </Text>
      )}
      <Section title={strings.ContactInformation} style={styles.section}>
        {phones.map(({ title, detail: number }) => (
          <Mobile
            key={title}
            title={title}
            mobile={number}
            onPressMessage={() => onPressMessage(number)}
            onPressCall={() => call(number)}
          />
        ))}
        {others.map((field) => (
          <Fields key={field.title} {...field} />
        ))}
      </Section>
      {contact.tags?.length ? (
        <Section title={strings.Tags} style={styles.section}>
          <TagChips tags={contact.tags} />
        </Section>
      ) : null}
      {customFields.length > 0 && (
        <Section title={strings.CustomFields} style={styles.section}>
          {customFields.map((field) => (
            <Fields key={field.title} {...field} />
          ))}
        </Section>
      )}
      {callSheet}
    </FormBody>
  )
}

const styles = StyleSheet.create({
  card: { flex: 1 },
  section: { gap: space.s },
  note: { textAlign: 'center', color: color.gray },
})
