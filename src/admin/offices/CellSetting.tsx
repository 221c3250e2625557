import { useDeferredValue } from 'react'
import { strings } from '@/app/strings'
import { toChoice, type Choice } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { Labelled } from '@/app/widgets/Fields'
import { ListFace } from '@/app/widgets/ListFaces'
import { Editor, WithRecord, type Mode } from '@/frames/Editor'
import { useField, useForm, type Form } from '@/frames/form'
import { updateOfficeSetting, type OfficeSetting } from '@/services/offices'
import { useForwardingOptions, useOfficeSettings } from './queries'

/** The codes of the options that the user has changed, by office id */
type Chosen = Partial<Record<string, string>>

const title = strings.ManagerCellPhoneSettings

/** Sets which offices forward their customers' messages to the manager's own phone. */
export function CellSetting() {
  const offices = useOfficeSettings()
  const options = useForwardingOptions()
  const record = {
    data: offices.data && options.data && { offices: offices.data, options: options.data },
    isError: offices.isError || options.isError,
    isFetching: offices.isFetching || options.isFetching,
    refetch: () => Promise.all([offices.refetch(), options.refetch()]),
  }
  return (
    <WithRecord title={title} record={record}>
      {(read) => (
        <ForwardingForm
          offices={read.offices}
          options={read.options.map(({ code, description }) => toChoice({ id: code, title: description }))}
        />
      )}
    </WithRecord>
  )
}

function ForwardingForm({ offices, options }: { offices: OfficeSetting[]; options: Choice[] }) {
  const form = useForm<Chosen>(() => ({}))
  // Renders the first 12 offices at once, so that the screen opens fast. A franchise has hundreds more, which follow.
  const count = useDeferredValue(offices.length, 12)
  const mode: Mode<Chosen> = {
    title,
    save: (chosen) =>
      updateOfficeSetting(
        offices.map((office) => ({
          ...office,
          messageForwardingOption: chosen[office.officeId] || office.messageForwardingOption,
        })),
      ),
    done: 'Cellphone setting updated successfully.',
    stays: true,
  }
  return (
    <Editor form={form} mode={mode}>
      {offices.slice(0, count).map((office) => (
        <Forwarding key={office.officeId} form={form} office={office} options={options} />
      ))}
      {offices.length === 0 && <ListFace icon="building" title="No offices yet" />}
    </Editor>
  )
}

function Forwarding({ form, office, options }: { form: Form<Chosen>; office: OfficeSetting; options: Choice[] }) {
  const { value, onChange } = useField(form, String(office.officeId))
  const code = value || office.messageForwardingOption || ''
  // A code without a name isn't shown, because users couldn't understand it. It is still saved unchanged.
  const hasName = options.some(({ id }) => id === code)
  const name = office.officeName ?? ''
  return (
    <Labelled title={name}>
      <SingleTag
        label={name}
        placeholder={strings.SelectAnOption}
        choices={options}
        value={hasName ? code : ''}
        onChange={onChange}
      />
    </Labelled>
  )
}
