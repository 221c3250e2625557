import { useState } from 'react'
import { Keyboard } from 'react-native'
import { OptionsView } from '@/app/widgets/ChoiceDialog'
import { asked, unlisted, type Choices } from '@/app/widgets/choices'
import { SheetField } from '@/app/widgets/DropDown'

type Props = {
  label: string
  /** The dialog's title; the label unless told. */
  title?: string
  /** What the field says while nothing is ticked */
  hint: string
  /** What it says of the ticked ones */
  summary: string
  choices: Choices
  value: string[]
  onChange: (ids: string[]) => void
}

/** Ticks any number of choices in a dialog. Each tick counts at once, however the dialog is left. */
export function OptionsField({ label, title = label, hint, summary, choices, value, onChange }: Props) {
  const list = asked(choices)
  // An id that no list knows keeps its row while the dialog is open, so that it can be put back.
  const [idsAtOpening, setIdsAtOpening] = useState<string[]>()
  const isLate = !list.data && !list.isError
  const strangers = isLate ? [] : unlisted(idsAtOpening ?? [], list.data)

  const open = () => {
    Keyboard.dismiss()
    if (list.isError) list.refetch()
    setIdsAtOpening(value)
  }
  const close = () => setIdsAtOpening(undefined)

  return (
    <>
      <SheetField label={label} header={value.length > 0 ? summary : hint} isHint={value.length === 0} onPress={open} />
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
