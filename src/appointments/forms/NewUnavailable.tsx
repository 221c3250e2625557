import dayjs from 'dayjs'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { wordChoices } from '@/app/widgets/choices'
import { scheduleChanged } from '@/appointments/calendar/queries'
import { providerChoices } from '@/appointments/names'
import { useProviders } from '@/appointments/queries'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useField, useForm, type Check, type Form } from '@/frames/form'
import { ChoiceField, InputField } from '@/frames/FormFields'
import {
  addUnavailableTime,
  updateUnavailableTime,
  type Provider,
  type UnavailablePeriod,
} from '@/services/appointments'
import { newValues, toRequest, toValues, type PeriodValues } from './periodValues'
import { SpanFields } from './SpanFields'

const checks: Check<PeriodValues>[] = [required('id_users_provider', strings.PleaseSelectProvider)]

const adding = (providers?: Provider[]): Mode<PeriodValues> => ({
  title: strings.NewUnavailablePeriod,
  save: (values) => addUnavailableTime(toRequest(values, providers)),
  done: 'Unavailable period added successfully.',
})

const editing = ({ id }: UnavailablePeriod, providers?: Provider[]): Mode<PeriodValues> => ({
  title: strings.EditUnavailablePeriod,
  button: strings.Update,
  save: (values) => updateUnavailableTime({ ...toRequest(values, providers), unavailable_id: id ?? '' }),
  done: 'Unavailable period updated successfully.',
})

/** Adds or edits a period in which a provider is busy or free. */
export function NewUnavailable() {
  const params = useParams<'NewUnavailable'>()
  const form = useForm(() => (params.forWhat === 'ADD' ? newValues(dayjs(params.apptDate)) : toValues(params.data)))
  const providers = useProviders().data
  const { updateView } = useGo()

  function onSaved() {
    const saved = toRequest(form.get())
    const before = params.forWhat === 'EDIT' ? [params.data] : []
    if (params.forWhat === 'EDIT') updateView('NewAppointment', { data: { ...params.data, ...saved } })
    params.reloadData?.(saved)
    return scheduleChanged(...before, saved)
  }

  return (
    <Editor
      form={form}
      mode={params.forWhat === 'ADD' ? adding(providers) : editing(params.data, providers)}
      checks={checks}
      onSaved={onSaved}
    >
      <PeriodFields form={form} />
    </Editor>
  )
}

const types = wordChoices(['Busy', 'Free'])

export function PeriodFields({ form }: { form: Form<PeriodValues> }) {
  const providers = providerChoices(useProviders())
  const start = useField(form, 'start_datetime')
  const end = useField(form, 'end_datetime')
  return (
    <>
      <ChoiceField
        form={form}
        name="id_users_provider"
        label={strings.Provider}
        placeholder={strings.SelectProvider}
        choices={providers}
      />
      <SpanFields start={start} end={end} />
      <ChoiceField form={form} name="type" label={strings.Type} choices={types} />
      <InputField form={form} name="notes" label={strings.Notes} multiline maxLength={1600} />
    </>
  )
}
