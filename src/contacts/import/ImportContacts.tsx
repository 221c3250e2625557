import { useState } from 'react'
import { Linking, Platform, StyleSheet } from 'react-native'
import { useUnsaved } from '@/app/navigation/unsaved'
import { strings } from '@/app/strings'
import { color, screen, space } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { Avatar } from '@/app/widgets/Avatar'
import { Button, ImageTextButton } from '@/app/widgets/Buttons'
import { officeChoices, tagChoices, withFirst } from '@/app/widgets/choices'
import { MultiInputTag } from '@/app/widgets/Choosers'
import { CancelButton } from '@/app/widgets/Frame'
import { Text } from '@/app/widgets/Text'
import { ownAccount, useClientTags, useOfficeDetails } from '@/calls/lists'
import { useQuery } from '@/calls/useQuery'
import { ContactView } from '@/contacts/ContactView'
import { SelectAll } from '@/contacts/SelectAll'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useField, useForm, type Form } from '@/frames/form'
import { ChoiceField, Field } from '@/frames/FormFields'
import { ListScreen, withRows } from '@/frames/ListScreen'
import { useSearch } from '@/frames/useSearch'
import { useSelection } from '@/frames/useSelection'
import { readAddressBook } from '@/platform/addressBook'
import { uploadImportContacts } from '@/services/contacts'
import { listed, matching, toCsv, type ListedContact } from './deviceContacts'

type Values = { operationMode: string; officeId: string; tagIds: string[] }

const rationale = {
  title: strings.AppName,
  message: 'This app would like to view your contacts.',
  buttonPositive: strings.Ok,
}

async function loadAddressBook() {
  const entries = await readAddressBook(rationale)
  return { isAllowed: entries !== null, contacts: listed(entries ?? []) }
}

const idOf = ({ id }: ListedContact) => id

const notAllowed = {
  icon: 'lock',
  title: `${strings.AppName} may not see your contacts`,
  button: Platform.OS === 'web' ? undefined : { title: 'Open Settings', onPress: () => void Linking.openSettings() },
} as const

/** The screen that imports contacts from the device's address book: first the user selects them, then the options. */
export function ImportContacts() {
  const addressBook = useQuery({
    queryKey: ['addressBook'],
    queryFn: loadAddressBook,
    gcTime: 0,
    structuralSharing: false,
  })
  const search = useSearch(strings.SearchContacts)
  const selection = useSelection(idOf)
  const form = useForm<Values>(() => ({ operationMode: '', officeId: '', tagIds: [] }))
  const [step, setStep] = useState<'contacts' | 'options'>('contacts')
  useUnsaved(() => selection.records.length > 0)

  if (step === 'options')
    return <ImportOptions form={form} contacts={selection.records} onPressBack={() => setStep('contacts')} />

  const all = addressBook.data?.contacts
  const next = () => (selection.records.length > 0 ? setStep('options') : showProblem(strings.PleaseSelectContact))

  return (
    <ListScreen
      title={strings.ImportContact}
      left={<CancelButton />}
      right={<Button title={strings.Next} onPress={next} />}
      list={withRows(addressBook, ({ contacts }) => matching(contacts, search.text))}
      idOf={idOf}
      search={all?.length ? { ...search, settledText: search.text } : undefined}
      selection={{ ...selection, isOn: true }}
      toolbar={
        all?.length ? (
          <>
            <Text as="preview" style={styles.hint}>
              Select Contact(s) from your {screen.noun}
            </Text>
            <SelectAll selection={selection} rows={all} />
          </>
        ) : null
      }
      leading={({ name, numbers }) => <Avatar name={name} phone={numbers} />}
      row={({ name, numbers }) => <ContactView name={name} phone={numbers} />}
      empty={addressBook.data?.isAllowed ? { icon: 'address-book', title: 'No contact here has a number' } : notAllowed}
    />
  )
}

const operations = [
  { id: '', title: 'Select Operation' },
  { id: 'ADD', title: 'Add New Contacts Only' },
  { id: 'UPDATE', title: 'Update Existing Contacts Only' },
  { id: 'BOTH', title: 'Both' },
]

const checks = [required<Values>('operationMode', 'Please select operation.')]

type OptionsProps = { form: Form<Values>; contacts: ListedContact[]; onPressBack: () => void }

function ImportOptions({ form, contacts, onPressBack }: OptionsProps) {
  const tags = useClientTags(ownAccount)
  const ticked = useField(form, 'tagIds')
  const officeDetails = useOfficeDetails(ownAccount)
  const offices = officeChoices(officeDetails)

  const mode: Mode<Values> = {
    title: strings.ImportContact,
    button: strings.Import,
    question: `Import ${contacts.length} contact(s)?`,
    save: ({ tagIds, ...choices }) => uploadImportContacts({ tagIds: tagIds.join(','), ...choices }, toCsv(contacts)),
    done: 'Contact(s) queued for importing',
  }

  return (
    <Editor form={form} mode={mode} checks={checks} left={<CancelButton />}>
      <ImageTextButton title={strings.Back} leftIcon="chevron-left" onPress={onPressBack} style={styles.back} />
      <ChoiceField
        form={form}
        name="operationMode"
        label="Operation"
        placeholder="Select Operation"
        choices={operations}
      />
      <ChoiceField
        form={form}
        name="officeId"
        label="Office"
        placeholder={strings.SelectOffice}
        choices={withFirst({ id: '', title: strings.SelectOffice }, offices)}
      />
      <Field form={form} name="tagIds" label={strings.Tags}>
        <MultiInputTag
          {...ticked}
          label={strings.Tags}
          placeholder={strings.SelectTag}
          search="Search Tag"
          summary={`${ticked.value.length} Tag Selected`}
          choices={tagChoices(tags)}
        />
      </Field>
    </Editor>
  )
}

const styles = StyleSheet.create({
  hint: { paddingHorizontal: space.l, paddingVertical: space.xs, color: color.gray },
  back: { alignSelf: 'flex-start', marginVertical: -space.s },
})
