import { RequiredNote } from '@/admin/RequiredNote'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { choicesOf, tagChoice, type QueryState } from '@/app/widgets/choices'
import { MultiTag } from '@/app/widgets/Choosers'
import { ownAccount, officesChanged, useClientTags } from '@/calls/lists'
import { Editor, type Mode } from '@/frames/Editor'
import { useField, useForm, type Form } from '@/frames/form'
import { Field, InputField, useOnRefused } from '@/frames/FormFields'
import { RowLine } from '@/frames/ListRow'
import { updateOffice, type OfficeDetail } from '@/services/offices'
import type { CustomerTag } from '@/services/records'
import { checksOf, fields, toRecord, toRequest, toValues, type Values } from './officeForm'

/** Shows and changes an office. */
export function AddOffice() {
  const { forWhat, data } = useParams<'AddOffice'>()
  // The key resets the form of the view when its record has changed, after a save in the editor.
  return <OfficeForm key={JSON.stringify(data)} forWhat={forWhat} office={data} />
}

function OfficeForm({ forWhat, office }: { forWhat: 'VIEW' | 'EDIT'; office: OfficeDetail }) {
  const { open, updateView } = useGo()
  const form = useForm(() => toValues(office))
  const tags = useClientTags(ownAccount)

  const modes: Record<typeof forWhat, Mode<Values>> = {
    VIEW: { title: office.name ?? '', edit: () => open('AddOffice', { forWhat: 'EDIT', data: office }) },
    EDIT: {
      title: strings.Edit,
      button: strings.Update,
      save: (values) => updateOffice(toRequest(values, office, tags.data)),
      done: 'Office updated successfully',
      keepsView: true,
    },
  }

  const onSaved = () => {
    updateView('AddOffice', { data: toRecord(form.get(), office) })
    return officesChanged()
  }

  return (
    <Editor form={form} mode={modes[forWhat]} checks={checksOf(tags)} onSaved={onSaved}>
      <RequiredNote />
      {fields.map(({ name, label, kind }) => (
        <InputField key={name} form={form} name={name} label={label} kind={kind} star />
      ))}
      <IncomingTags form={form} tags={tags} />
      <RowLine label={`${strings.VerdaloNumber} * `}>{office.mossgatePhoneNumber}</RowLine>
      <RowLine label={`${strings.SecurityCode} * `}>{office.securityCode}</RowLine>
    </Editor>
  )
}

function IncomingTags({ form, tags }: { form: Form<Values>; tags: QueryState<CustomerTag[]> }) {
  const { value, ...field } = useField(form, 'tagNames')
  const choices = choicesOf(tags, (tag) => tagChoice({ ...tag, id: tag.tagName ?? '' }))
  useOnRefused(form, 'tagNames', () => tags.refetch())
  return (
    <Field form={form} name="tagNames" label={strings.AssignTagToIncomingMessages}>
      <MultiTag
        {...field}
        label={strings.AssignTagToIncomingMessages}
        placeholder={strings.SelectTag}
        choices={choices}
        value={value}
        summary={value.join(', ')}
      />
    </Field>
  )
}
