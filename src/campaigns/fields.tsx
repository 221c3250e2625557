/** Form fields that several campaigns share. */
import { useState } from 'react'
import { strings } from '@/app/strings'
import { readTime } from '@/app/timeOfDay'
import { isSameWord } from '@/app/values'
import { wordChoices } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { DateField } from '@/app/widgets/DateField'
import { Labelled } from '@/app/widgets/Fields'
import { DaysField } from '@/app/widgets/OptionsField'
import { TimeWindow } from '@/app/widgets/TimeWindow'
import { MessageSlot } from '@/composer/MessageSlot'
import { useEditing, useFormField, useSlotField } from './editing'
import { withSlot, type SlotPosition } from './form'
import { DAY, readDate } from './wire'

type MessageProps = SlotPosition & { title?: string; placeholders?: string[]; clientIds?: string }

export function Message({ entry, slot, ...rest }: MessageProps) {
  const { form } = useEditing()
  const at = { entry, slot }
  const [text = ''] = useSlotField(at, 'text')
  const [media] = useSlotField(at, 'media')
  return (
    <MessageSlot
      kind="campaign"
      {...rest}
      text={text}
      media={media}
      onChange={(value) => form.set(withSlot(form.get(), at, value))}
    />
  )
}

export function SendWindow({ title }: { title: string }) {
  const { form } = useEditing()
  const [from] = useFormField('timeFrom')
  const [to] = useFormField('timeTo')
  const [stored] = useState({ from, to })
  return (
    <Labelled title={title}>
      <TimeWindow
        label={title}
        placeholder={strings.AddTimeRange}
        value={{ from, to }}
        onChange={(end, time) => {
          // A time that is set back gets the server's format again. Otherwise it would count as a change.
          const chosen = readTime(stored[end]) === time ? stored[end] : time
          form.set({ [end === 'from' ? 'timeFrom' : 'timeTo']: chosen })
        }}
      />
    </Labelled>
  )
}

/** The send window and the days of the week. */
export function Schedule({ title }: { title: string }) {
  const [days, setDays] = useFormField('days')
  return (
    <>
      <SendWindow title={title} />
      <Labelled title={strings.SendOn}>
        <DaysField value={days} onChange={setDays} />
      </Labelled>
    </>
  )
}

type ValueProps = { label: string; value?: string; onChange: (value: string) => void }

export const DayChoice = ({ label, value = '', onChange }: ValueProps) => (
  <Labelled title={label}>
    <DateField
      label={label}
      placeholder=""
      format={DAY}
      value={readDate(value)}
      onChange={(day) => onChange(day.format(DAY))}
    />
  </Labelled>
)

/** A drop-down of a few fixed words. A stored value that isn't one of them is kept, but not shown as selected. */
export function WordChoice({ words, value = '', onChange, ...rest }: ValueProps & { words: string[] }) {
  const [stored] = useState(value)
  const shown = words.find((word) => isSameWord(value, word)) ?? ''
  return (
    <SingleTag
      {...rest}
      placeholder=""
      search={false}
      choices={wordChoices(words)}
      value={shown}
      // As in `SendWindow`: "Days" becomes "days" again if the server has it so.
      onChange={(word) => word !== shown && onChange(isSameWord(stored, word) ? stored : word)}
    />
  )
}
