import { useContext } from 'react'
import { strings } from '@/app/strings'
import { derived, toChoice, wordChoices } from '@/app/widgets/choices'
import { ColorField } from '@/app/widgets/ColorModal'
import { noAutofill } from '@/app/widgets/Fields'
import { SectionTitle } from '@/app/widgets/Layout'
import { nameOf, providerChoices, serviceChoices } from '@/appointments/names'
import { useProviders, useServices, useStatuses } from '@/appointments/queries'
import { ReadOnly, useField, useValue, type Form } from '@/frames/form'
import { ChoiceField, Fields, InputField, type FieldRow } from '@/frames/FormFields'
import type { AppointmentRecord } from '@/services/appointments'
import { withCustomer, type AppointmentValues } from './appointmentValues'
import { CustomerSearch } from './CustomerSearch'
import { SpanFields } from './SpanFields'

const notes = { multiline: true, maxLength: 1600 }

const phone = { kind: 'phone', ...noAutofill } as const

const customerRows: FieldRow<AppointmentValues>[] = [
  { name: 'first_name', label: strings.FirstName, star: true, kind: 'name' },
  { name: 'last_name', label: strings.LastName, star: true, kind: 'name' },
  { name: 'phone_mobile', label: `${strings.Phone} (${strings.Mobile})`, ...phone },
  { name: 'phone_home', label: `${strings.Phone} (${strings.Home})`, ...phone },
  { name: 'phone_work', label: `${strings.Phone} (${strings.Work})`, ...phone },
  { name: 'phone_alternate', label: `${strings.Phone} (${strings.Alternate})`, ...phone },
  { name: 'email', label: strings.Email, kind: 'email', ...noAutofill },
  { name: 'address', label: strings.Address, kind: 'name' },
  { name: 'city', label: strings.City, kind: 'name' },
  { name: 'zip_code', label: strings.Zipcode },
  { name: 'notes', label: `${strings.CustomerNotes} (${strings.CompanyPrivate})`, ...notes },
]

type Props = { form: Form<AppointmentValues>; data?: AppointmentRecord }

export function AppointmentFields({ form, data }: Props) {
  const isReadOnly = useContext(ReadOnly)
  const services = serviceChoices(useServices())
  const providers = providerChoices(useProviders())
  const statuses = derived(useStatuses(), wordChoices)
  const start = useField(form, 'start_datetime')
  const end = useField(form, 'end_datetime')
  const colorField = useField(form, 'color')
  const customer = useValue(form, (values) => values.customer)

  return (
    <>
      <SectionTitle>{strings.AppointmentDetails}</SectionTitle>
      <ChoiceField
        form={form}
        name="id_services"
        label={strings.Service}
        star
        placeholder={strings.SelectService}
        choices={services}
        known={[toChoice({ id: data?.service?.id ?? '', title: data?.service?.name })]}
      />
      <ChoiceField
        form={form}
        name="id_users_provider"
        label={strings.Provider}
        star
        placeholder={strings.SelectProvider}
        choices={providers}
        known={[toChoice({ id: data?.provider?.id ?? '', title: nameOf(data?.provider) })]}
      />
      {(!isReadOnly || Boolean(data?.status)) && (
        <ChoiceField form={form} name="status" label={strings.Status} placeholder="Select Status" choices={statuses} />
      )}
      <ColorField title={strings.Color} {...colorField} />
      <SpanFields start={start} end={end} />
      <InputField
        form={form}
        name="visibleNotes"
        label={`${strings.AppointmentNotes} (${strings.CustomerVisible})`}
        {...notes}
      />
      <InputField
        form={form}
        name="company_internal_notes"
        label={`${strings.AppointmentNotes} (${strings.CompanyPrivate})`}
        {...notes}
      />

      <SectionTitle>{strings.CustomerDetails}</SectionTitle>
      {!isReadOnly && <CustomerSearch value={customer} onChange={(chosen) => form.set(withCustomer(chosen))} />}
      <Fields form={form} rows={customerRows} />
    </>
  )
}
