import { useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { fullName, joinWords, mayBeSameId } from '@/app/values'
import { dismissOnDrag } from '@/app/widgets/AboveKeyboard'
import { Avatar } from '@/app/widgets/Avatar'
import { CheckMark } from '@/app/widgets/Buttons'
import { SearchBar } from '@/app/widgets/Fields'
import { FailedFace, ListFace, LoadingRows } from '@/app/widgets/ListFaces'
import { LongList } from '@/app/widgets/LongList'
import { TwoButtonSheet } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { keys } from '@/calls/keys'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { useSearch } from '@/frames/useSearch'
import { getAllContacts } from '@/services/contacts'
import type { ContactRecord, Id } from '@/services/records'
import { numberIn, searchKeyOf, type Recipient } from './recipients'

const canBeTexted = (contact: ContactRecord): contact is Recipient => Boolean(contact.mobile)

/**
 * Searches the contacts by name or number, of one client if `clientId` is given. If no contact has the number that the
 * user has typed, the number itself is the only result.
 */
export function useContactSearch(searchText: string | undefined, clientId?: Id | null) {
  const searchKey = searchKeyOf(searchText ?? '')
  const queryFn = () => dataOf(getAllContacts(searchKey))
  const { data, isError, refetch } = useQuery({
    queryKey: [...keys.contacts, 'search', searchKey],
    queryFn,
    enabled: searchText !== undefined,
    gcTime: 0,
  })
  const found = data?.filter(canBeTexted).filter((contact) => mayBeSameId(contact.clientId, clientId))
  const mobile = numberIn(searchKey)
  const rows: Recipient[] | undefined = found?.length === 0 && mobile ? [{ mobile }] : found
  return { rows, isError, onRetry: () => void refetch() }
}

type ListProps = {
  search: ReturnType<typeof useContactSearch>
  /** How chosen contacts look: `radio` for a single choice, `fade` if several can be chosen */
  marks: 'radio' | 'fade'
  isChosen: (contact: Recipient) => boolean
  onPress: (contact: Recipient) => void
}

export function ContactList({ search: { rows, isError, onRetry }, marks, isChosen, onPress }: ListProps) {
  if (!rows && isError) return <FailedFace what="Contacts" onRetry={onRetry} />
  if (!rows) return <LoadingRows />
  if (rows.length === 0)
    return <ListFace icon="search" title="No contacts found" text="Type a whole number to text somebody new." />
  return (
    <LongList
      data={rows}
      keyExtractor={({ clientId, id, mobile }) => `${clientId} ${id} ${mobile}`}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={dismissOnDrag}
      renderItem={({ item }) => (
        <Contact contact={item} marks={marks} isChosen={isChosen(item)} onPress={() => onPress(item)} />
      )}
    />
  )
}

type ContactProps = Pick<ListProps, 'marks'> & { contact: Recipient; isChosen: boolean; onPress: () => void }

function Contact({ contact, marks, isChosen, onPress }: ContactProps) {
  const { mobile, clientName } = contact
  const name = fullName(contact)
  const isRadio = marks === 'radio'
  const second = name ? [mobile, clientName].filter(Boolean).join(' · ') : strings.StartConversationWithNewNumber
  return (
    <Touchable
      {...(isRadio ? { accessibilityRole: 'radio', 'aria-checked': isChosen } : { disabled: isChosen })}
      accessibilityLabel={joinWords(name && `${name},`, name ? second : mobile)}
      onPress={onPress}
      style={[styles.contact, isChosen && !isRadio && styles.faded]}
    >
      {isRadio && <CheckMark of="radio" checked={isChosen} size={20} />}
      <Avatar name={name} phone={mobile} />
      <View style={styles.names}>
        <Text as="name" numberOfLines={1}>
          {name || mobile}
        </Text>
        <Text as="preview" numberOfLines={1} style={{ color: color.gray }}>
          {second}
        </Text>
      </View>
    </Touchable>
  )
}

export type ContactPickerProps = {
  /** The title of the submit button */
  submit: string
  /** Disables the submit button while its action is running. */
  isBusy?: boolean
  /** Offers only this client's contacts. */
  clientId?: Id | null
  onSubmit: (contact: Recipient) => void
  onClose: () => void
  /** Shown above the search field, for example what will be sent to the contact */
  children?: ReactNode
}

/** A sheet in which the user picks a contact or types a number. It doesn't close by itself after `onSubmit`. */
export function ContactPickerSheet({ submit, isBusy, clientId, onSubmit, onClose, children }: ContactPickerProps) {
  const { placeholder, text, settledText, onChange, onSubmit: onSearch } = useSearch(strings.SearchNameOrPhone)
  const search = useContactSearch(settledText, clientId)
  const [pick, setPick] = useState<{ contact: Recipient; text: string }>()
  const isPicked = ({ id, mobile }: Recipient) =>
    pick?.text === text && pick.contact.id === id && pick.contact.mobile === mobile
  // Typing clears the choice, and so does a search result without the contact. Nothing is sent to someone who isn't
  // listed. A contact who is picked while the search is still running stays picked if the result has them too.
  const picked = search.rows?.find(isPicked)

  return (
    <TwoButtonSheet
      title={strings.SelectContact}
      cancel={{ title: strings.Cancel, onPress: onClose }}
      submit={{ title: submit, disabled: !picked || isBusy, onPress: () => picked && onSubmit(picked) }}
    >
      {children}
      <View style={styles.search}>
        <SearchBar
          placeholder={placeholder}
          value={text}
          onChange={onChange}
          onSubmit={onSearch}
          isSearching={text !== settledText}
        />
      </View>
      <ContactList
        search={search}
        marks="radio"
        isChosen={isPicked}
        onPress={(contact) => setPick({ contact, text })}
      />
    </TwoButtonSheet>
  )
}

const styles = StyleSheet.create({
  search: { padding: space.l, paddingBottom: space.s },
  contact: { height: 64, flexDirection: 'row', alignItems: 'center', gap: space.m, paddingLeft: space.l },
  faded: { opacity: 0.5 },
  names: {
    flex: 1,
    alignSelf: 'stretch',
    justifyContent: 'center',
    paddingRight: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
})
