import dayjs from 'dayjs'
import { useEffect, useRef, useState } from 'react'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { scheduleChanged } from '@/appointments/calendar/queries'
import type { CalendarEntry, Day } from '@/appointments/calendar/schedule'
import { useProviders, useServices } from '@/appointments/queries'
import type { Lists } from '@/appointments/wireIds'
import { Editor, type Mode } from '@/frames/Editor'
import { required, useForm, type Check, type Form } from '@/frames/form'
import { createNewAppointment, updateAppointment, type AppointmentRecord } from '@/services/appointments'
import { AppointmentFields } from './AppointmentFields'
import {
  fromFirstService,
  newValues,
  savedRecord,
  toRequest,
  toValues,
  type AppointmentValues,
} from './appointmentValues'
import { PeriodFields } from './NewUnavailable'
import { toValues as toPeriodValues } from './periodValues'

const checks: Check<AppointmentValues>[] = [
  required('id_services', strings.PleaseSelectService),
  required('id_users_provider', strings.PleaseSelectProvider),
  required('first_name', strings.PleaseEnterFirstName),
  required('last_name', strings.PleaseEnterLastName),
]

const useLists = (): Lists => ({ services: useServices().data, providers: useProviders().data })

const adding = (lists: Lists): Mode<AppointmentValues> => ({
  title: strings.NewAppointment,
  save: (values) => createNewAppointment(toRequest(values, undefined, lists)),
  done: 'New appointment created successfully.',
})

const editing = ({ id }: AppointmentRecord, lists: Lists): Mode<AppointmentValues> => ({
  title: `${strings.Edit} ${strings.Appointments}`,
  button: strings.Update,
  save: (values) => updateAppointment(toRequest(values, id, lists)),
  done: 'Appointment updated successfully.',
  keepsView: true,
})

type Reload = { reloadData?: (saved: Partial<CalendarEntry>) => void }

/** Adds, shows and edits an appointment. Also shows a busy time, which is edited in `NewUnavailable`. */
export function NewAppointment() {
  const params = useParams<'NewAppointment'>()
  if (params.forWhat === 'ADD') return <AddAppointment {...params} />
  return params.forWhat === 'EDIT' ? <EditAppointment {...params} /> : <ViewEntry {...params} />
}

function AddAppointment({ apptDate, reloadData }: Reload & { apptDate?: Day }) {
  const form = useForm(() => newValues(dayjs(apptDate)))
  const lists = useLists()
  useFirstService(form)
  function onSaved() {
    const saved = savedRecord(form.get())
    reloadData?.(saved)
    return scheduleChanged(saved)
  }
  return (
    <Editor form={form} mode={adding(lists)} checks={checks} onSaved={onSaved}>
      <AppointmentFields form={form} />
    </Editor>
  )
}

/** Fills in the first service and its duration, once, when the services are loaded. */
function useFirstService(form: Form<AppointmentValues>) {
  const first = useServices().data?.[0]
  const [blank] = useState(form.get)
  const isFilledIn = useRef(false)
  useEffect(() => {
    if (!first || isFilledIn.current) return
    isFilledIn.current = true
    form.setDefaults(fromFirstService(first, form.get(), blank))
  }, [first, form, blank])
}

function EditAppointment({ data, reloadData }: Reload & { data: AppointmentRecord }) {
  const form = useForm(() => toValues(data))
  const lists = useLists()
  const { updateView } = useGo()

  function onSaved() {
    const saved = savedRecord(form.get(), data)
    updateView('NewAppointment', { data: { ...data, ...saved, type: 'appointments' } })
    reloadData?.(saved)
    return scheduleChanged(data, saved)
  }

  return (
    <Editor form={form} mode={editing(data, lists)} checks={checks} onSaved={onSaved}>
      <AppointmentFields form={form} data={data} />
    </Editor>
  )
}

function ViewEntry({ data, reloadData }: Reload & { data: CalendarEntry }) {
  const { open } = useGo()
  const isAppointment = data.type === 'appointments'
  const mode = {
    title: strings.AppointmentDetails,
    edit: () => open(isAppointment ? 'NewAppointment' : 'NewUnavailable', { forWhat: 'EDIT', data, reloadData }),
  }
  const Shown = isAppointment ? AppointmentDetails : PeriodDetails
  return <Shown entry={data} mode={mode} />
}

type ShownProps = { entry: CalendarEntry; mode: { title: string; edit: () => void } }

function AppointmentDetails({ entry, mode }: ShownProps) {
  const form = useForm(() => toValues(entry))
  return (
    <Editor form={form} mode={mode}>
      <AppointmentFields form={form} data={entry} />
    </Editor>
  )
}

function PeriodDetails({ entry, mode }: ShownProps) {
  const form = useForm(() => toPeriodValues(entry))
  return (
    <Editor form={form} mode={mode}>
      <PeriodFields form={form} />
    </Editor>
  )
}
