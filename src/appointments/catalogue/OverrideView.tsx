/*
 * Edits a list that the form holds as a single JSON text. Each render parses the text, and each
 * addition, update or deletion writes the whole new list back into the form's field, which renders
 * the rows again. Pressing add or edit fills `open`, which mounts the dialog, and the dialog's
 * callbacks read `open` to learn which override they are about.
 */
import { useState } from 'react'
import { Keyboard, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { ImageTextButton } from '@/app/widgets/Buttons'
import { placeKey } from '@/app/widgets/doubleTap'
import { SectionTitle } from '@/app/widgets/Layout'
import { Text } from '@/app/widgets/Text'
import { useField, type Form } from '@/frames/form'
import { RowLine } from '@/frames/ListRow'
import { AddOverride } from './AddOverride'
import { blankDraft, draftOf, readOverrides, type AttendantsNumberOverride, type OverrideDraft } from './overrides'
import type { ServiceValues } from './serviceValues'

/**
 * A service's overrides, with the dialog that adds and edits them. Overrides have no ids, so the code identifies them by
 * their position in the list.
 */
export function Overrides({ form }: { form: Form<ServiceValues> }) {
  // `disabled` hides the buttons for adding, editing and deleting, so the list can then only be
  // read.
  const { value, onChange, disabled } = useField(form, 'attendants_number_overrides')
  const overrides = readOverrides(value)
  // A new override starts with the last one's values, because often only the day differs.
  const [lastDraft, setLastDraft] = useState(blankDraft)
  // Undefined while the dialog is closed. Without a `place`, the dialog adds an override. Places
  // start at 0, so they are compared with undefined: a test for truthiness would take the first
  // override for a new one.
  const [open, setOpen] = useState<{ draft: OverrideDraft; place?: number }>()

  const change = (list: typeof overrides) => onChange(JSON.stringify(list))

  // Hides the keyboard that a field of the form may have opened, before the dialog appears.
  const show = (draft: OverrideDraft, place?: number) => {
    Keyboard.dismiss()
    setOpen({ draft, place })
  }

  // A new override goes to the end, so the places of the others stay the same. An update lays the
  // new values over the old ones, which keeps properties that the dialog doesn't return. With
  // three overrides and place 1, only the second changes.
  const onSubmit = (override: AttendantsNumberOverride) =>
    change(
      open?.place === undefined
        ? [...overrides, override]
        : overrides.map((old, place) => (place === open.place ? { ...old, ...override } : old)),
    )

  // Runs after a cancel as well as after a submit, so the values of a cancelled addition come back
  // the next time too. The draft of an edit isn't kept, or the next addition would start with the
  // values of an older override.
  const onClose = (draft: OverrideDraft) => {
    if (open?.place === undefined) setLastDraft(draft)
    setOpen(undefined)
  }

  return (
    <View>
      <SectionTitle>{strings.SimultaneousAppointmentsOverride}</SectionTitle>
      {!disabled && (
        <ImageTextButton
          leftIcon="plus"
          title={strings.AddOverride}
          onPress={() => show(lastDraft)}
          style={styles.add}
        />
      )}
      {disabled && overrides.length === 0 && <Text style={styles.none}>None</Text>}
      {overrides.map((override, place) => (
        <OverrideView
          key={placeKey(overrides, place)}
          data={override}
          isEditable={!disabled}
          onPressEdit={() => show(draftOf(override), place)}
          onPressDelete={() => change(overrides.filter((_other, at) => at !== place))}
        />
      ))}
      {open && (
        <AddOverride
          initialDraft={open.draft}
          button={open.place === undefined ? strings.AddOverride : strings.Update}
          onSubmit={onSubmit}
          onClose={onClose}
        />
      )}
    </View>
  )
}

type Props = {
  /**
   * Can be null, in which case the row shows its labels without values.
   */
  data: AttendantsNumberOverride | null
  isEditable: boolean
  onPressEdit: () => void
  onPressDelete: () => void
}

const OverrideView = ({ data, isEditable, onPressEdit, onPressDelete }: Props) => (
  <View style={styles.row}>
    <RowLine label={strings.Start}>{data?.start}</RowLine>
    <RowLine label={strings.End}>{data?.end}</RowLine>
    <Text as="preview" style={styles.label}>
      {strings.SimultaneousAppointmentsOverride}: <Text as="preview">{data?.attendants_number}</Text>
    </Text>
    {isEditable && (
      <View style={styles.buttons}>
        <ImageTextButton leftIcon="pen" title={strings.Edit} onPress={onPressEdit} />
        <ImageTextButton leftIcon="trash-alt" title={strings.Delete} onPress={onPressDelete} />
      </View>
    )}
  </View>
)

const styles = StyleSheet.create({
  add: { alignSelf: 'flex-start' },
  none: { marginTop: space.s, color: color.hint },
  row: { gap: space.xs, paddingVertical: space.s, borderBottomWidth: 1, borderBottomColor: color.hairline },
  label: { color: color.gray },
  buttons: { flexDirection: 'row', gap: space.xl, marginVertical: -space.xs },
})
