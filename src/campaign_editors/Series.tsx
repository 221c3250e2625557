import { isSameWord, textOf } from '@/app/values'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { Note, TwoColumns } from '@/app/widgets/Layout'
import { useEntryField, useSlotField } from '@/campaigns/editing'
import { Message, WordChoice } from '@/campaigns/fields'
import { ASAP, type SlotPosition } from '@/campaigns/form'
import { numbers } from '@/campaigns/wire'
import { EachSlot, Step } from './EntryCard'

export function CountChooser({ entry, title, most = 3 }: { entry: number; title: string; most?: number }) {
  const [count, setCount] = useEntryField(entry, 'count')
  return (
    <Labelled title={title}>
      <WordChoice label={title} words={numbers(1, most)} value={count} onChange={setCount} />
    </Labelled>
  )
}

type LagLabels = {
  before: string
  /** The numbers to choose from. Without them, the user types the number. */
  lags?: string[]
  units: string[]
  after?: string
}

/** Chooses when a message is sent, as in "Send: 2 Days Before the Appointment". */
export function Lag({ before, lags, units, after, ...at }: SlotPosition & LagLabels) {
  const [lag, setLag] = useSlotField(at, 'lag')
  const [unit, setUnit] = useSlotField(at, 'unit')
  const isASAP = isSameWord(unit, ASAP)
  return (
    <Labelled title={before}>
      <TwoColumns>
        {lags ? (
          <WordChoice label="Number" words={lags} value={textOf(lag)} onChange={setLag} />
        ) : (
          <EditField
            kind="digits"
            accessibilityLabel="Number"
            editable={!isASAP}
            value={isASAP ? '' : textOf(lag)}
            onChange={setLag}
          />
        )}
        <WordChoice label="Unit" words={units} value={unit} onChange={setUnit} />
      </TwoColumns>
      {after && <Note>{after}</Note>}
    </Labelled>
  )
}

type SeriesProps = LagLabels & { entry: number; messageName: string; placeholders?: string[] }

/** The messages of an entry, with titles such as "Reminder #1". The entry's `count` says how many are shown. */
export const Series = ({ entry, messageName, placeholders, ...lag }: SeriesProps) => (
  <EachSlot entry={entry}>
    {(at) => (
      <Step title={`${messageName} #${at.slot + 1}`}>
        <Lag {...at} {...lag} />
        <Message {...at} placeholders={placeholders} />
      </Step>
    )}
  </EachSlot>
)
