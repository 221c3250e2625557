import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { titleCase } from '@/app/stringUtils'
import { fullName, joinWords } from '@/app/values'
import { Avatar } from '@/app/widgets/Avatar'
import { officeChoices, tagChoice, tagChoices } from '@/app/widgets/choices'
import { EditField, noAutofill } from '@/app/widgets/Fields'
import { CancelButton } from '@/app/widgets/Frame'
import { useCustomFieldSchema } from '@/calls/accountLists'
import { useOfficesOf, useTagsOf } from '@/calls/lists'
import { firstNumber } from '@/contacts/contact'
import { Editor, type Mode } from '@/frames/Editor'
import { useForm, useValue, type Form } from '@/frames/form'
import { ChoiceField, Fields, MultiChoiceField, type FieldRow } from '@/frames/FormFields'
import { addContact, isSaved, updateContactDetail, updateOldContactDetail } from '@/services/contacts'
import { afterSave } from './afterSave'
import {
  customFieldNames,
  toRecord,
  toSaveBody,
  toValues,
  validateContact,
  withoutEmptyFields,
  type ContactValues,
} from './contactForm'
import { Portrait, PORTRAIT_SIZE } from './ContactWidgets'

const texts: FieldRow<ContactValues>[] = [
  { name: 'contactFirstName', label: strings.FirstName, kind: 'name', format: titleCase },
  { name: 'contactLastName', label: strings.LastName, kind: 'name', format: titleCase },
  { name: 'phoneMobile', label: 'Mobile Phone', kind: 'digits' },
  { name: 'phoneHome', label: strings.HomePhone, kind: 'digits' },
  { name: 'phoneWork', label: strings.WorkPhone, kind: 'digits' },
  { name: 'phoneAlternate', label: strings.AltPhone, kind: 'digits' },
  { name: 'email', label: strings.Email, kind: 'email', ...noAutofill },
  { name: 'notes', label: strings.Notes, multiline: true },
]

/** The screen that creates or edits a contact. */
export function UserEdit() {
  const { forWhat, user, clientId } = useParams<'UserEdit'>()
  const isNew = forWhat === 'NEW_CONTACT'
  const before = { ...user, clientId: user.clientId ?? clientId }
  const form = useForm(() => toValues(user))
  const tags = useTagsOf(before)
  const offices = useOfficesOf(before)
  const schema = useCustomFieldSchema().data
  // Custom fields that the account has deleted are only shown if the contact has a value there.
  const isShown = (name: string) => !schema || Object.hasOwn(schema, name) || Boolean(user.customFields?.[name])
  const lists = { tags: tags.data, offices: offices.data, schema }

  const bodyOf = (values: ContactValues) => toSaveBody(values, before, lists)
  const update = isSaved(user) ? updateOldContactDetail : updateContactDetail
  const mode: Mode<ContactValues> = isNew
    ? { title: strings.NewContact, save: (values) => addContact({ clientId }, withoutEmptyFields(bodyOf(values))) }
    : {
        title: `${strings.Edit} ${strings.Contact}`,
        save: (values) => update({ customerId: String(user.id ?? 0), ...bodyOf(values) }),
      }

  return (
    <Editor
      form={form}
      mode={mode}
      checks={validateContact}
      onSaved={() => afterSave(before, toRecord(form.get(), before, lists))}
      left={<CancelButton />}
    >
      <Portrait>
        {isNew ? (
          <TypedInitials form={form} />
        ) : (
          <Avatar name={fullName(user)} phone={firstNumber(user)} size={PORTRAIT_SIZE} />
        )}
      </Portrait>
      <Fields form={form} rows={texts} />
      <MultiChoiceField
        form={form}
        name="tags"
        label={strings.Tags}
        placeholder={strings.SelectTag}
        choices={tagChoices(tags)}
        known={user.tags?.map((tag) => tagChoice({ ...tag, id: tag.tagId }))}
      />
      <ChoiceField
        form={form}
        name="officeId"
        label="Office"
        placeholder="Select Office"
        choices={officeChoices(offices)}
      />
      {customFieldNames(schema, user.customFields)
        .filter(isShown)
        .map((name) => (
          <CustomValue key={name} form={form} name={name} />
        ))}
    </Editor>
  )
}

function TypedInitials({ form }: { form: Form<ContactValues> }) {
  const name = useValue(form, ({ contactFirstName, contactLastName }) => joinWords(contactFirstName, contactLastName))
  return <Avatar name={name} phone={strings.NewContact} size={PORTRAIT_SIZE} />
}

function CustomValue({ form, name }: { form: Form<ContactValues>; name: string }) {
  const value = useValue(form, ({ customFields }) => (Object.hasOwn(customFields, name) ? customFields[name] : ''))
  const onChange = (text: string) => form.set({ customFields: { ...form.get().customFields, [name]: text } })
  return <EditField title={name} placeholder={name} value={String(value ?? '')} onChange={onChange} />
}
