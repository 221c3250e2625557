import type { Dayjs } from 'dayjs'
import { serverTime } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { DateTimeField } from '@/app/widgets/DateField'
import { Labelled } from '@/app/widgets/Fields'
import { APPOINTMENT_TIME } from '@/services/appointments'
import { earliestStart, withStart } from './span'

type Control = { value: string; onChange: (time: string) => void; disabled: boolean }

/** The start and the end of an appointment or a busy time. */
export function SpanFields({ start, end }: Record<'start' | 'end', Control>) {
  const onChangeStart = (time: Dayjs) => {
    const moved = withStart(time, { start_datetime: start.value, end_datetime: end.value })
    start.onChange(moved.start_datetime)
    end.onChange(moved.end_datetime)
  }
  return (
    <>
      <Moment
        {...start}
        label={strings.StartDateTime}
        min={earliestStart(serverTime(start.value))}
        onChange={onChangeStart}
      />
      <Moment
        {...end}
        label={strings.EndDateTime}
        min={serverTime(start.value)}
        onChange={(time) => end.onChange(time.format(APPOINTMENT_TIME))}
      />
    </>
  )
}

type MomentProps = Pick<Control, 'value' | 'disabled'> & { label: string; min?: Dayjs; onChange: (time: Dayjs) => void }

const Moment = ({ value, ...field }: MomentProps) => (
  <Labelled title={field.label}>
    <DateTimeField {...field} format="MM/DD/YYYY hh:mm A" value={serverTime(value)} />
  </Labelled>
)
