/*
 * Collects an override in a draft that lives in the dialog's own state. Each field replaces the
 * draft with a changed copy, and each render derives the override from it, which decides whether
 * the submit button is enabled. Two ranges are on screen, but a draft is of one kind at a time,
 * named by `is`. The caller receives the finished override through `onSubmit` and the raw draft
 * through `onClose`.
 */
import type { Dayjs } from 'dayjs'
import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { WEEK_DAYS } from '@/app/weekDays'
import { wordChoices } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { DateField, TimeField } from '@/app/widgets/DateField'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { TwoColumns } from '@/app/widgets/Layout'
import { Dialog, TwoButtons } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import { overrideOf, withPicked, type AttendantsNumberOverride, type OverrideDraft } from './overrides'

const weekdays = wordChoices(WEEK_DAYS.map(({ title }) => title))

/**
 * The keys are the values of a draft's `is`, and `Range` looks up its picker, display format and
 * labels by them. A new kind of range needs an entry here and a `Range` in the dialog.
 */
const ranges = {
  weekly: { Picker: TimeField, format: 'hh:mm A', start: strings.StartTime, end: strings.EndTime },
  dated: { Picker: DateField, format: 'MM/DD/YYYY', start: strings.StartDate, end: strings.EndDate },
}

type Props = {
  /**
   * Read only when the dialog mounts. To start from another draft, the caller has to mount the
   * dialog anew.
   */
  initialDraft: OverrideDraft
  button: string
  onSubmit: (override: AttendantsNumberOverride) => void
  /** Called after "Cancel" and after a submit, with the current values of the fields. */
  onClose: (draft: OverrideDraft) => void
}

/** The dialog for an override: a time on a weekday or a range of dates, and how many appointments can overlap then. */
export function AddOverride({ initialDraft, button, onSubmit, onClose }: Props) {
  const [draft, setDraft] = useState(initialDraft)
  const override = overrideOf(draft)
  const close = () => onClose(draft)

  // Closing follows every submit, so the caller gets `onSubmit` first and then `onClose` with the
  // same draft.
  const submit = () => {
    if (override) onSubmit(override)
    close()
  }

  return (
    <Dialog
      title={strings.SimultaneousAppointmentsOverride}
      onClose={close}
      buttons={
        <TwoButtons
          cancel={{ title: strings.Cancel, onPress: close }}
          submit={{ title: button, disabled: !override, onPress: submit }}
        />
      }
    >
      <Labelled title={strings.AvailabilitiesType}>
        <SingleTag
          label={strings.AvailabilitiesType}
          placeholder="Day of the week"
          choices={weekdays}
          value={draft.weekday ?? ''}
          onChange={(weekday) => setDraft({ ...draft, weekday })}
        />
      </Labelled>
      <Range is="weekly" draft={draft} onChange={setDraft} />
      <Text as="label" style={styles.or}>
        - OR -
      </Text>
      <Range is="dated" draft={draft} onChange={setDraft} />
      <EditField
        title={`${strings.SimultaneousAppointmentsOverride} *`}
        kind="digits"
        value={draft.count}
        onChange={(count) => setDraft({ ...draft, count })}
      />
    </Dialog>
  )
}

type RangeProps = { is: OverrideDraft['is']; draft: OverrideDraft; onChange: (draft: OverrideDraft) => void }

/**
 * Draws the start and end pickers of one kind. If the draft is of the other kind, both stay blank:
 * with a draft of `dated`, the `weekly` pickers get undefined. A pick passes its own kind to
 * `withPicked` along with the draft.
 */
function Range({ is, draft, onChange }: RangeProps) {
  const { Picker, format, ...labels } = ranges[is]
  return (
    <TwoColumns>
      {(['start', 'end'] as const).map((end) => (
        <Labelled key={end} title={labels[end]}>
          <Picker
            label={labels[end]}
            placeholder=""
            format={format}
            value={draft.is === is ? draft[end] : undefined}
            onChange={(picked: Dayjs) => onChange(withPicked(draft, is, end, picked))}
          />
        </Labelled>
      ))}
    </TwoColumns>
  )
}

const styles = StyleSheet.create({
  or: { textAlign: 'center', color: color.hint },
})
