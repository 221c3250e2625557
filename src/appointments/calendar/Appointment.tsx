import dayjs from 'dayjs'
import { useState } from 'react'
import { serverTime } from '@/app/dateUtils'
import { useGo } from '@/app/navigation/go'
import { useOnReturn } from '@/app/navigation/useOnReturn'
import { strings } from '@/app/strings'
import { ContainerComponent } from '@/app/widgets/Frame'
import { FailedFace, LoadingRows, MayBeOutdated } from '@/app/widgets/ListFaces'
import { Options } from '@/app/widgets/Options'
import { AppointmentHeader } from '@/appointments/AppointmentHeader'
import { nameOf } from '@/appointments/names'
import { silently } from '@/calls/queries'
import { perform } from '@/frames/perform'
import { useUpToDate } from '@/frames/useUpToDate'
import { deleteAppointment, deleteUnavailableTime } from '@/services/appointments'
import { Agenda } from './Agenda'
import { CriteriaField } from './CriteriaView'
import { DayPicker } from './DayPicker'
import { refreshEntry, scheduleChanged, shownSchedules, useSchedule } from './queries'
import { dayOf, holds, type CalendarEntry, type Day, type Schedule } from './schedule'
import { useCalendarView } from './useCalendarView'
import { useDays } from './useDays'

type Sheet = { about: 'adding'; day?: Day } | { about: 'entry'; entry: CalendarEntry }

/** The calendar: the appointments and busy times of the business, day by day. */
export function Appointment() {
  const go = useGo()
  const criteria = useCalendarView()
  const days = useDays()
  const schedule = useSchedule(criteria.view, days.requested)
  const [sheet, setSheet] = useState<Sheet>()
  // The user jumped to days that couldn't be loaded, and `useSchedule` has returned the earlier days instead.
  if (schedule.data && !schedule.isPlaceholderData && !holds(schedule.data, days.requested.start)) days.jumpBack()

  const reload = async () => {
    criteria.retry()
    if (criteria.view) await schedule.refetch({ cancelRefetch: false })
  }
  useOnReturn(() => criteria.retry(silently))

  const remember = useUpToDate({
    data: schedule.data,
    // Days that are still loading count only while no entries are shown, as after one was moved far ahead.
    queries: () => shownSchedules().filter(({ state }) => state.data || !schedule.data),
    recordsIn: (data) => Object.values((data as Schedule).entries).flat(),
    refreshOne: refreshEntry,
    idOf: ({ type, id }) => `${type}:${id}`,
  })

  const reloadData = ({ start_datetime }: Partial<CalendarEntry>) => days.reveal(dayOf(serverTime(start_datetime)))
  const book = (apptDate?: Day) => go.open('NewAppointment', { forWhat: 'ADD', apptDate, reloadData })
  const block = (apptDate?: Day) => go.open('NewUnavailable', { forWhat: 'ADD', apptDate, reloadData })
  const view = (data: CalendarEntry) => {
    remember(data)
    go.open('NewAppointment', { forWhat: 'VIEW', data, reloadData })
  }
  const edit = (data: CalendarEntry) => {
    remember(data)
    go.open(data.type === 'appointments' ? 'NewAppointment' : 'NewUnavailable', { forWhat: 'EDIT', data, reloadData })
  }

  const onPressDay = (day: Day) => {
    if (day === days.requested.start) void reload()
    days.select(day)
  }

  const close = () => setSheet(undefined)
  return (
    <ContainerComponent>
      <AppointmentHeader of="Appointment" onPressAdd={() => setSheet({ about: 'adding' })} />
      <CriteriaField {...criteria} />
      <DayPicker selected={days.top} today={days.today} onPress={onPressDay} onLongPress={book} />
      {schedule.data ? (
        <Agenda
          key={`${days.jumps}:${criteria.view?.filterType}:${criteria.view?.filterItem}`}
          schedule={schedule.data}
          isPending={schedule.isPending}
          today={days.today}
          firstDay={days.top}
          onScrollTo={days.scrolledTo}
          onRefresh={reload}
          onPressDay={(day) => setSheet({ about: 'adding', day })}
          onLongPressDay={book}
          onPressEntry={view}
          onLongPressEntry={(entry) => setSheet({ about: 'entry', entry })}
        />
      ) : schedule.isError || criteria.hasFailed ? (
        <FailedFace what="The calendar" onRetry={reload} />
      ) : (
        <LoadingRows />
      )}
      <MayBeOutdated query={schedule} />

      {sheet?.about === 'adding' && (
        <Options
          open
          title={sheet.day ? dayjs(sheet.day).format('dddd, MMMM D') : strings.Calendar}
          options={[
            { title: strings.NewAppointment, icon: 'calendar-plus', run: () => book(sheet.day) },
            { title: strings.NewUnavailablePeriod, icon: 'calendar-times', run: () => block(sheet.day) },
          ]}
          onClosed={close}
        />
      )}
      {sheet?.about === 'entry' && (
        <Options
          open
          title={sheet.entry.type === 'appointments' ? nameOf(sheet.entry.customer) : sheet.entry.notes || 'Busy'}
          options={[
            { title: strings.Edit, icon: 'pen', run: () => edit(sheet.entry) },
            { title: strings.Delete, icon: 'trash-alt', run: () => askToDelete(sheet.entry) },
          ]}
          onClosed={close}
        />
      )}
    </ContainerComponent>
  )
}

function askToDelete({ type, id }: CalendarEntry) {
  const [question, remove] =
    type === 'appointments'
      ? ['Do you want to delete appointment?', deleteAppointment]
      : ['Do you want to delete unavailable period?', deleteUnavailableTime]
  void perform({ question, send: () => remove(id), changed: () => scheduleChanged() })
}
