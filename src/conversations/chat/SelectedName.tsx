import { useRef } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { useIsTight } from '@/app/widgets/AboveKeyboard'
import { Chip } from '@/app/widgets/Chip'
import { Text, TextInput } from '@/app/widgets/Text'
import { labelOf, type Recipient } from './recipients'

const HINT = 'Enter name or phone number'

type Props = {
  recipients: Recipient[]
  /** The search field. Without it, no more recipients can be added. */
  field?: { text: string; onChange: (text: string) => void; onSubmit: () => void }
  /** The recipients can't be changed, because a text to them is being sent. */
  isFixed: boolean
  onLongPress: (recipient: Recipient) => void
  onRemove: (recipient: Recipient) => void
}

/** The "To" line of a new message: a chip for each recipient, and a field to search for more. */
export function SelectedName({ recipients, field, isFixed, onLongPress, onRemove }: Props) {
  const lines = useRef<ScrollView>(null)
  const isTight = useIsTight()
  return (
    <View style={[styles.to, isTight && styles.tight]}>
      <Text as="name" style={styles.label}>{`${strings.ToUpper}:`}</Text>
      <ScrollView
        ref={lines}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={() => lines.current?.scrollToEnd({ animated: false })}
        style={[styles.lines, isTight && styles.fewLines]}
        contentContainerStyle={styles.chips}
      >
        {recipients.map((recipient) => (
          <Chip
            key={recipient.mobile}
            label={labelOf(recipient)}
            onLongPress={() => onLongPress(recipient)}
            onRemove={isFixed ? undefined : () => onRemove(recipient)}
            style={styles.chip}
          />
        ))}
        {field && (
          <TextInput
            autoFocus
            readOnly={isFixed}
            autoCorrect={false}
            returnKeyType="search"
            submitBehavior="submit"
            value={field.text}
            onChangeText={field.onChange}
            onSubmitEditing={field.onSubmit}
            placeholder={HINT}
            accessibilityLabel={HINT}
            style={[styles.input, isTight && styles.shortInput]}
          />
        )}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  to: {
    flexDirection: 'row',
    gap: space.s,
    paddingHorizontal: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  tight: { flexGrow: 9, flexShrink: 1, flexBasis: 400 },
  label: { lineHeight: 44, color: color.gray },
  lines: { flex: 1, maxHeight: 3 * 44 },
  fewLines: { maxHeight: 2 * 44 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.s },
  chip: { marginVertical: 6 },
  input: { flexGrow: 1, flexBasis: 210, minWidth: 0, height: 44, padding: 0 },
  shortInput: { flexBasis: 44 },
})
