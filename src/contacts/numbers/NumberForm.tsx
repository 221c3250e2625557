import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { CancelButton } from '@/app/widgets/Frame'
import type { NumberKind } from '@/contacts/routes'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useForm } from '@/frames/form'
import { InputField } from '@/frames/FormFields'
import type { NumberEntry } from '@/services/numberLists'
import { numberLists, numbersChanged, type NumberValues } from './numberLists'

const fields = {
  customerName: { input: { label: strings.CustomerName, kind: 'name' }, missing: strings.PleaseEnterCustomerName },
  wrongPhoneNumber: { input: { label: strings.WrongNumber, kind: 'digits' }, missing: strings.PleaseEnterWrongNumber },
  phoneNumber: { input: { label: strings.PhoneNumber, kind: 'digits' }, missing: strings.PleaseEnterPhoneNumber },
  reason: { input: { label: strings.Reason, multiline: true }, missing: strings.PleaseEnterReason },
} as const

const trimmed = (entry: NumberEntry = {}): NumberValues => ({
  customerName: entry.customerName?.trim() ?? '',
  wrongPhoneNumber: entry.wrongPhoneNumber?.trim() ?? '',
  phoneNumber: entry.phoneNumber?.trim() ?? '',
  reason: entry.reason?.trim() ?? '',
})

export const numberFormOf = (kind: NumberKind) => () => <NumberForm list={kind} />

/** The screen that adds a number to one of the `numberLists`, or edits its entry there. */
function NumberForm({ list }: { list: NumberKind }) {
  const { title, fields: names, beforeSaving, add, update } = numberLists[list]
  const params = useParams<(typeof numberLists)[NumberKind]['formRoute']>()
  const edit = params?.forWhat === 'EDIT_CONTACT' ? params : undefined
  const clientId = params?.forWhat === 'ADD_CONTACT' ? params.clientId : undefined
  const form = useForm(() => trimmed(edit?.data))
  const { updateView } = useGo()

  const mode: Mode<NumberValues> =
    edit && update
      ? { button: strings.Update, save: (values) => update(trimmed(values), edit.data), ...beforeSaving, done: '' }
      : { save: (values) => add(trimmed(values), clientId), ...beforeSaving, done: '' }

  function onSaved() {
    const values = trimmed(form.get())
    const saved = Object.fromEntries(names.map((name) => [name, values[name]]))
    if (edit) updateView('ContactDetail', { item: { ...edit.data, ...saved } })
    return numbersChanged()
  }

  return (
    <Editor
      form={form}
      mode={{ title, ...mode }}
      checks={names.map((name) => required<NumberValues>(name, fields[name].missing))}
      onSaved={onSaved}
      left={<CancelButton />}
    >
      {names.map((name) => (
        <InputField key={name} form={form} name={name} placeholder="" {...fields[name].input} />
      ))}
    </Editor>
  )
}
