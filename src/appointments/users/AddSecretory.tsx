import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { isOn } from '@/app/values'
import type { QueryState, Choice } from '@/app/widgets/choices'
import { CancelButton } from '@/app/widgets/Frame'
import { SwitchRow } from '@/app/widgets/Switch'
import { providerChoices } from '@/appointments/names'
import { secretariesChanged, useProviders } from '@/appointments/queries'
import { wireIds } from '@/appointments/wireIds'
import { Editor, type Mode } from '@/frames/Editor'
import { useField, useForm, type Form } from '@/frames/form'
import { updateSecretory, type Secretory } from '@/services/bookingSite'
import { Identity, ManyChoices } from './UserFields'

const toValues = ({ settings, providers }: Secretory) => ({
  notifications: isOn(settings?.notifications),
  providers: (providers?.length ? providers : (settings?.providers ?? [])).map(String),
})

type Values = ReturnType<typeof toValues>

const withValues = (secretary: Secretory, { notifications, providers }: Values): Secretory => ({
  ...secretary,
  settings: { notifications },
  providers,
})

/** Shows and edits which providers' calendars a secretary manages. */
export function AddSecretory() {
  const { forWhat, data } = useParams<'AddSecretory'>()
  const { open, updateView } = useGo()
  const form = useForm(() => toValues(data))
  const providers = useProviders()

  const mode: Mode<Values> =
    forWhat === 'EDIT'
      ? {
          title: `${strings.Edit} ${strings.Secretary}`,
          button: strings.Update,
          failure: { policy: 'serverMessage' },
          keepsView: true,
          save: (values) =>
            updateSecretory({
              secretory_id: data.id,
              notifications: values.notifications,
              provider_ids: wireIds(values.providers, providers.data),
            }),
        }
      : { title: strings.Secretary, edit: () => open('AddSecretory', { forWhat: 'EDIT', data }) }

  const onSaved = () => {
    updateView('AddSecretory', { data: withValues(data, form.get()) })
    return secretariesChanged()
  }

  return (
    <Editor form={form} mode={mode} onSaved={onSaved} left={<CancelButton />}>
      <Identity of={data} />
      <Access form={form} providers={providerChoices(providers)} />
    </Editor>
  )
}

const Access = ({ form, providers }: { form: Form<Values>; providers: QueryState<Choice[]> }) => (
  <>
    <SwitchRow label={strings.ReceiveNotifications} {...useField(form, 'notifications')} />
    <ManyChoices of="providers" choices={providers} {...useField(form, 'providers')} />
  </>
)
