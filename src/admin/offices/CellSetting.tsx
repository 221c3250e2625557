import { useDeferredValue } from 'react'
import { Editor, WithRecord, type Mode } from '@/app/frames/Editor'
import { useField, useForm, type Form } from '@/app/frames/form'
import { strings } from '@/app/strings'
import { toChoice, type Choice } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { Labelled } from '@/app/widgets/Fields'
import { ListFace } from '@/app/widgets/ListFaces'
import { updateOfficeSetting, type OfficeSetting } from '@/services/offices'
import { useForwardingOptions, useOfficeSettings } from './queries'

/** The codes that were chosen here, by the offices' ids. */
type Chosen = Partial<Record<string, string>>

const title = strings.ManagerCellPhoneSettings

/** Which offices pass their customers' texts on to the manager's own telephone. */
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
  // The first screenful is drawn with the tap. A franchise has hundreds more, which follow without holding it up.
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
  // A bare code tells nobody anything. It is saved as it was read all the same.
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
