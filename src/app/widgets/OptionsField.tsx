import { useState } from 'react'
import { Keyboard } from 'react-native'
import { strings } from '@/app/strings'
import { inWeekOrder, showDays } from '@/app/weekDays'
import { OptionsView } from './ChoiceDialog'
import { asked, dayChoices, namesOf, unlisted, type Choice, type Choices } from './choices'
import { SheetField } from './DropDown'

type Props = {
  label: string
  /** The dialog's title; the label unless told. */
  title?: string
  /** What the field says while nothing is ticked */
  hint: string
  /** What it says of the ticked ones; their names unless told. */
  summary?: string
  choices: Choices
  /** Names that the record itself has for its ids */
  known?: readonly Choice[]
  value: readonly string[]
  onChange: (ids: string[]) => void
  isRefused?: boolean
}

/** Ticks any number of choices in a dialog. Each tick counts at once, however the dialog is left. */
export function OptionsField({
  label,
  title = label,
  hint,
  summary,
  choices,
  known,
  value,
  onChange,
  isRefused,
}: Props) {
  const list = asked(choices)
  // An id that no list knows keeps its row while the dialog is open, so that it can be put back.
  const [idsAtOpening, setIdsAtOpening] = useState<readonly string[]>()
  const isLate = !list.data && !list.isError
  const strangers = isLate ? [] : unlisted(idsAtOpening ?? [], list.data, known)

  const open = () => {
    Keyboard.dismiss()
    if (list.isError) list.refetch()
    setIdsAtOpening(value)
  }
  const close = () => setIdsAtOpening(undefined)

  return (
    <>
      <SheetField
        label={label}
        header={value.length > 0 ? (summary ?? namesOf(value, list, known)) : hint}
        isHint={value.length === 0}
        isRefused={isRefused}
        onPress={open}
      />
      {idsAtOpening && (
        <OptionsView
          title={title}
          choices={list}
          strangers={strangers}
          value={value}
          onChange={onChange}
          onSubmit={close}
          onClose={close}
        />
      )}
    </>
  )
}

/** The days of the week on which texts go out, Sunday first. */
export const DaysField = ({ onChange, ...field }: Pick<Props, 'value' | 'onChange' | 'isRefused'>) => (
  <OptionsField
    {...field}
    label={strings.SendOn}
    title={strings.SelectDaysOfWeek}
    hint={strings.AddDaysOfTheWeek}
    summary={showDays(field.value)}
    choices={dayChoices}
    onChange={(days) => onChange(inWeekOrder(days))}
  />
)
