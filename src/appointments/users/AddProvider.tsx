import { useEffect, useState } from 'react'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { timeZoneChoices, type QueryState, type Choice } from '@/app/widgets/choices'
import { ColorField } from '@/app/widgets/ColorModal'
import { CancelButton } from '@/app/widgets/Frame'
import { Segments } from '@/app/widgets/Segments'
import { SwitchRow } from '@/app/widgets/Switch'
import { providerChoices, serviceChoices } from '@/appointments/names'
import { providerPlan } from '@/appointments/plan/workingPlan'
import { WorkingBreaks, WorkingDays } from '@/appointments/plan/WorkingPlanEditor'
import { providersChanged, useAllServices, useProviders } from '@/appointments/queries'
import { useTimezones } from '@/calls/lists'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useField, useForm, type Check, type Form } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import { updateProvider } from '@/services/bookingSite'
import { toRequest, toValues, type ProviderValues } from './providerValues'
import { Identity, ManyChoices } from './UserFields'

const checks: Check<ProviderValues>[] = [required('timezone', strings.PleaseFillRequiredFields)]

const tabs = [
  { value: 'details', title: strings.Details },
  { value: 'plan', title: strings.WorkingPlan },
]

/** Shows and edits a provider: services, working plan, and access to other providers' calendars. */
export function AddProvider() {
  const { forWhat, data } = useParams<'AddProvider'>()
  const { open } = useGo()
  const form = useForm(() => toValues(data))
  const [tab, setTab] = useState('details')
  const zones = useTimezones()
  const services = useAllServices()
  const providers = useProviders()

  const firstZone = zones.data?.[0]?.code
  useEffect(() => {
    if (firstZone && !form.get().timezone) form.setDefaults({ timezone: firstZone })
  }, [form, firstZone])

  const mode: Mode<ProviderValues> =
    forWhat === 'EDIT'
      ? {
          title: `${strings.Edit} ${strings.Provider}`,
          button: strings.Update,
          failure: { policy: 'serverMessage' },
          save: (values) =>
            updateProvider(toRequest(data, values, { services: services.data, providers: providers.data })),
        }
      : { title: strings.Provider, edit: () => open('AddProvider', { forWhat: 'EDIT', data }) }

  return (
    <Editor form={form} mode={mode} checks={checks} onSaved={providersChanged} left={<CancelButton />}>
      <Segments options={tabs} value={tab} onChange={setTab} />
      {tab === 'plan' ? (
        <Plan form={form} />
      ) : (
        <>
          <Identity of={data} />
          <InputField form={form} name="display_sequence" label={strings.DisplaySequenceOnBookingPage} kind="digits" />
          <ChoiceField form={form} name="timezone" label={strings.Timezone} star choices={timeZoneChoices(zones)} />
          <ProviderFields form={form} services={serviceChoices(services)} providers={providerChoices(providers)} />
        </>
      )}
    </Editor>
  )
}

type Props = { form: Form<ProviderValues> }

const ProviderFields = ({
  form,
  services,
  providers,
}: Props & Record<'services' | 'providers', QueryState<Choice[]>>) => (
  <>
    <ColorField title={`${strings.Color} *`} {...useField(form, 'color')} />
    <SwitchRow label={strings.ReceiveNotifications} {...useField(form, 'notifications')} />
    <ManyChoices of="services" choices={services} {...useField(form, 'services')} />
    <ManyChoices of="providers" choices={providers} {...useField(form, 'providers')} />
  </>
)

function Plan({ form }: Props) {
  const plan = useField(form, 'plan')
  return (
    <>
      <WorkingDays variant={providerPlan} {...plan} />
      <WorkingBreaks variant={providerPlan} {...plan} />
    </>
  )
}
