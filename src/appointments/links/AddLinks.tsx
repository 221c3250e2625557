import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { capitalizeFirstLetter } from '@/app/stringUtils'
import { withFirst } from '@/app/widgets/choices'
import { Labelled } from '@/app/widgets/Fields'
import { CancelButton } from '@/app/widgets/Frame'
import { providerChoices, serviceChoices } from '@/appointments/names'
import { linksChanged, useAllServices, useProviders } from '@/appointments/queries'
import { wireId } from '@/appointments/wireIds'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useForm, useValue, type Check, type Form } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import type { Provider } from '@/services/appointments'
import { addNewLink, updateLink, type BookingLink } from '@/services/bookingSite'
import { Address } from './Address'
import { previewOf, toValues, type LinkValues } from './linkValues'

const requiredFields = ['id_services', 'id_users_provider', 'identifier'] as const
const checks: Check<LinkValues>[] = requiredFields.map((name) => required(name, strings.PleaseFillRequiredFields))

const languages = ['english', 'spanish', 'portuguese', 'german', 'french'].map((id) => ({
  id,
  title: capitalizeFirstLetter(id),
}))

const noService = { id: '0', title: '- No Service -' }

/** Adds, shows and changes a booking link. */
export function AddLinks() {
  const { forWhat, data } = useParams<'AddLinks'>() ?? {}
  const { open, updateView } = useGo()
  const form = useForm(() => toValues(data))
  const providers = useProviders()
  const services = useAllServices()
  const serviceOptions = serviceChoices(services)

  const toRequest = ({ id_users_provider, id_services, language, identifier }: LinkValues) => ({
    id_users_provider: wireId(id_users_provider, providers.data),
    id_services: wireId(id_services, services.data),
    language,
    identifier: identifier.trim(),
  })

  const mode: Mode<LinkValues> = !data
    ? { title: strings.NewLink, failure: { policy: 'serverMessage' }, save: (values) => addNewLink(toRequest(values)) }
    : forWhat === 'EDIT'
      ? {
          title: `${strings.Edit} ${strings.Link}`,
          button: strings.Update,
          failure: { policy: 'serverMessage' },
          keepsView: true,
          save: (values) => updateLink({ id: data.id, ...toRequest(values) }),
        }
      : { title: strings.Link, edit: () => open('AddLinks', { forWhat: 'EDIT', data }) }

  const onSaved = () => {
    const saved = form.get()
    // The view computes the link's address from the providers. Until they are loaded, it shows this one.
    const address = { booking_link: previewOf(saved, providers.data, data) }
    if (data) updateView('AddLinks', { data: { ...data, ...saved, ...address } })
    return linksChanged()
  }

  return (
    <Editor form={form} mode={mode} checks={checks} onSaved={onSaved} left={<CancelButton />}>
      <ChoiceField
        form={form}
        name="id_services"
        label={strings.Service}
        star
        choices={withFirst(noService, serviceOptions)}
        known={[noService]}
      />
      <ChoiceField
        form={form}
        name="id_users_provider"
        label={strings.Provider}
        star
        choices={providerChoices(providers)}
      />
      <InputField
        form={form}
        name="identifier"
        label={strings.Identifier}
        star
        autoCapitalize="none"
        autoCorrect={false}
      />
      <ChoiceField form={form} name="language" label={strings.Language} choices={languages} />
      <Preview form={form} providers={providers.data} stored={data} />
    </Editor>
  )
}

type PreviewProps = { form: Form<LinkValues>; providers?: Provider[]; stored?: BookingLink }

const Preview = ({ form, providers, stored }: PreviewProps) => (
  <Labelled title={strings.Preview}>
    <Address url={useValue(form, (values) => previewOf(values, providers, stored))} />
  </Labelled>
)
