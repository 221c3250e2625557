import type { Dayjs } from 'dayjs'
import { serverTime } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { DateTimeField } from '@/app/widgets/DateField'
import { Labelled } from '@/app/widgets/Fields'
import { APPOINTMENT_TIME } from '@/services/appointments'
import { earliestStart } from './span'

type Control = { value: string; onChange: (time: string) => void; disabled: boolean }

/** The start and the end of an appointment or a busy time. */
export function SpanFields({ start, end }: Record<'start' | 'end', Control>) {
  return (
    <>
      <Moment label={strings.StartDateTime} {...start} min={earliestStart(serverTime(start.value))} />
      <Moment label={strings.EndDateTime} {...end} min={serverTime(start.value)} />
    </>
  )
}

const Moment = ({ value, onChange, ...field }: Control & { label: string; min?: Dayjs }) => (
  <Labelled title={field.label}>
    <DateTimeField
      {...field}
      format="MM/DD/YYYY hh:mm A"
      value={serverTime(value)}
      onChange={(time) => onChange(time.format(APPOINTMENT_TIME))}
    />
  </Labelled>
)
