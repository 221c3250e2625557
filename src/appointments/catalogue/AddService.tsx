/*
 * Turns a service into form values with `toValues`, lets the user change them, and turns them back
 * with `toRequest` when they are saved. The route's parameters decide whether the screen adds,
 * edits or only shows the service. The loaded categories serve twice: as choices in the form, and
 * as an argument of `toRequest`. `Editor` gets the checks, and `servicesChanged` as its callback
 * for a save.
 */
import { View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { CheckBox } from '@/app/widgets/Buttons'
import { choicesOf, withFirst } from '@/app/widgets/choices'
import { CancelButton } from '@/app/widgets/Frame'
import { servicesChanged, useCategories } from '@/appointments/queries'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useField, useForm, type Check, type Form } from '@/frames/form'
import { CheckField, ChoiceField, Fields, InputField, type FieldRow } from '@/frames/FormFields'
import { addNewService, updateService, type AppointmentService, type ServiceCategory } from '@/services/serviceCatalog'
import { Overrides } from './OverrideView'
import { toRequest, toValues, type ServiceValues } from './serviceValues'

/**
 * These are the fields that carry a star on the screen. The star is set separately, in `firstRows`
 * or on the field itself, so a change here needs the same change there.
 */
const needed = ['name', 'duration', 'min_attendees', 'max_attendees', 'attendants_number'] as const
const checks: Check<ServiceValues>[] = needed.map((name) => required(name, strings.PleaseFillRequiredFields))

const firstRows: FieldRow<ServiceValues>[] = [
  { name: 'name', label: strings.Name, star: true },
  { name: 'duration', label: `${strings.Duration} (${strings.Minutes})`, star: true, kind: 'digits' },
  { name: 'min_attendees', label: strings.MinimumAttendees, star: true, kind: 'digits' },
  { name: 'max_attendees', label: strings.MaximumAttendees, star: true, kind: 'digits' },
]

/**
 * Put in front of the loaded categories, so that a service can be taken out of its category. Its
 * title is also the placeholder.
 */
const noCategory = { id: '', title: '- No Category -' }

const types = [
  { id: 'flexible', title: 'Flexible' },
  { id: 'fixed', title: 'Fixed' },
]

/**
 * A function rather than a constant, because the save needs the categories. They are undefined
 * until the list has loaded, and `toRequest` then has to do without them.
 */
const adding = (categories?: ServiceCategory[]): Mode<ServiceValues> => ({
  title: strings.NewService,
  failure: { policy: 'serverMessage' },
  save: (values) => addNewService(toRequest(values, categories)),
})

const editing = ({ id }: AppointmentService, categories?: ServiceCategory[]): Mode<ServiceValues> => ({
  title: `${strings.Edit} ${strings.Service}`,
  button: strings.Update,
  failure: { policy: 'serverMessage' },
  // The id comes from the opened record, as the form has no field for it. The spread comes after
  // it, so an `id` in the result of `toRequest` would replace this one.
  save: (values) => updateService({ id, ...toRequest(values, categories) }),
})

/** Adds, shows and changes a service that can be booked. */
export function AddService() {
  const { forWhat, data } = useParams<'AddService'>()
  const { open } = useGo()
  const form = useForm(() => toValues(data))
  const listed = useCategories()
  const categories = choicesOf(listed, ({ id, name }) => ({ id, title: name }))
  // Built anew on each render, so once the categories have loaded, the next render gives the save
  // the full list. The edit action of the view mode opens this screen again with the same record
  // and `EDIT`.
  const mode = !data
    ? adding(listed.data)
    : forWhat === 'EDIT'
      ? editing(data, listed.data)
      : { title: strings.Service, edit: () => open('AddService', { forWhat: 'EDIT', data }) }

  return (
    <Editor form={form} mode={mode} checks={checks} onSaved={servicesChanged} left={<CancelButton />}>
      <Fields form={form} rows={firstRows} />
      <ChoiceField
        form={form}
        name="category_id"
        label={strings.Category}
        placeholder={noCategory.title}
        choices={withFirst(noCategory, categories)}
      />
      <ChoiceField form={form} name="availabilities_type" label={strings.AvailabilitiesType} choices={types} />
      <InputField
        form={form}
        name="attendants_number"
        label={strings.NumberOfSimultaneousAppointments}
        star
        kind="digits"
      />
      <View>
        <CheckField form={form} name="private" label={strings.HideFromServicesDropdownOnBookingPage} />
        <EmailRules form={form} />
      </View>
      <InputField form={form} name="display_sequence" label={strings.DisplaySequenceOnBookingPage} kind="digits" />
      <InputField form={form} name="description" label={strings.Description} multiline />
      <Overrides form={form} />
    </Editor>
  )
}

/** The limit of one appointment per email address is available only if the service requires an email address. */
function EmailRules({ form }: { form: Form<ServiceValues> }) {
  // Each change of this box also clears the limit, in the same `form.set`. Otherwise, unticking it
  // would leave the limit on behind a disabled box. If both are ticked and this one is unticked
  // and ticked again, the limit stays off until the user ticks it again.
  const { value: requiresEmail, disabled } = useField(form, 'requires_email')
  const onlyOnce = useField(form, 'disallow_multiple_appointments_for_email')
  return (
    <>
      <CheckBox
        label={strings.RequiresEmail}
        checked={requiresEmail}
        disabled={disabled}
        onChange={(requires_email) => form.set({ requires_email, disallow_multiple_appointments_for_email: false })}
      />
      <CheckBox
        label={strings.DisallowMultipleAppointmentsForSameEmail}
        checked={onlyOnce.value}
        disabled={disabled || !requiresEmail}
        onChange={onlyOnce.onChange}
      />
    </>
  )
}
