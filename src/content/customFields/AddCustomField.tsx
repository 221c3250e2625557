import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { customFieldsChanged } from '@/calls/accountLists'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useForm, type Check } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import { addCustomFieldsForCustomers, updateCustomFields, type CustomField } from '@/services/customFields'

const fieldType = [
  { id: 'text', title: 'Text' },
  { id: 'date', title: strings.Date },
  { id: 'number', title: 'Number' },
]

type Values = { name: string; type: string }

/** If the field has a type that the app doesn't know, no type is selected, and saving keeps the stored type. */
const toValues = ({ name, type }: CustomField = { name: '', type: 'text' }): Values => ({
  name,
  type: fieldType.find(({ id }) => id === type?.toLowerCase())?.id ?? '',
})

const checks: Check<Values>[] = [required('name', strings.PleaseEnterFieldName)]

const adding: Mode<Values> = {
  title: strings.AddCustomField,
  save: addCustomFieldsForCustomers,
  done: 'Custom Field Added successfully',
}

const editing = (field: CustomField): Mode<Values> => ({
  title: strings.Edit,
  button: strings.Update,
  save: ({ name, type }) =>
    updateCustomFields({ name, type: type || field.type, published: field.published, editedCustomField: field.name }),
  done: 'Custom Field updated successfully',
})

/** Adds, shows and changes one custom field. */
export function AddCustomField() {
  const { forWhat, data } = useParams<'AddCustomField'>()
  const { open } = useGo()
  const form = useForm(() => toValues(data))
  const mode = !data
    ? adding
    : forWhat === 'EDIT'
      ? editing(data)
      : { title: 'Custom Field', edit: () => open('AddCustomField', { forWhat: 'EDIT', data }) }

  return (
    <Editor form={form} mode={mode} checks={checks} onSaved={customFieldsChanged}>
      <InputField form={form} name="name" label={strings.FieldName} />
      <ChoiceField form={form} name="type" label={strings.FieldType} choices={fieldType} />
    </Editor>
  )
}
