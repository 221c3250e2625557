import { useState } from 'react'
import { Keyboard } from 'react-native'
import { strings } from '@/app/strings'
import { inWeekOrder, showDays } from '@/app/weekDays'
import { OptionsView } from './ChoiceDialog'
import { toQuery, dayChoices, namesOf, unlisted, type Choice, type Choices } from './choices'
import { SheetField } from './DropDown'

type Props = {
  label: string
  /** The dialog's title. Default: `label`. */
  title?: string
  /** Shown while nothing is selected */
  hint: string
  /** The field's text when something is selected. Default: the titles of the selected options. */
  summary?: string
  choices: Choices
  /** Titles from the record itself, for ids that aren't in the list */
  known?: readonly Choice[]
  value: readonly string[]
  onChange: (ids: string[]) => void
  isRefused?: boolean
}

/**
 * A field that opens a dialog in which the user selects any number of options. Every change is applied at once, even if
 * the dialog is cancelled.
 */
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
  const list = toQuery(choices)
  // Selected ids that aren't in the list keep their rows while the dialog is open, so that the user can select them
  // again.
  const [idsAtOpening, setIdsAtOpening] = useState<readonly string[]>()
  const isLate = !list.data && !list.isError
  const unlistedChoices = isLate ? [] : unlisted(idsAtOpening ?? [], list.data, known)

  const open = () => {
    Keyboard.dismiss()
    if (!list.data && list.isError) list.refetch()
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
          unlistedChoices={unlistedChoices}
          value={value}
          onChange={onChange}
          onSubmit={close}
          onClose={close}
        />
      )}
    </>
  )
}

/** The days of the week on which texts are sent, sorted from Sunday. */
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
