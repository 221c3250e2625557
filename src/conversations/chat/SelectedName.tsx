import { useRef } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { IconButton } from '@/app/widgets/IconButton'
import { Text, TextInput } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { labelOf, type Recipient } from './recipients'

const HINT = 'Enter name or phone number'

type Props = {
  recipients: Recipient[]
  /** Without it nobody more can be added. */
  field?: { text: string; onChange: (text: string) => void; onSubmit: () => void }
  onLongPress: (recipient: Recipient) => void
  onRemove: (recipient: Recipient) => void
}

/** To whom a new message goes: a chip for each recipient, and the field that finds the next. */
export function SelectedName({ recipients, field, onLongPress, onRemove }: Props) {
  const lines = useRef<ScrollView>(null)
  return (
    <View style={styles.to}>
      <Text as="name" style={styles.label}>{`${strings.ToUpper}:`}</Text>
      <ScrollView
        ref={lines}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={() => lines.current?.scrollToEnd({ animated: false })}
        style={styles.lines}
        contentContainerStyle={styles.chips}
      >
        {recipients.map((recipient) => (
          <View key={recipient.mobile} style={styles.chip}>
            <Touchable
              accessibilityRole="none"
              onLongPress={() => onLongPress(recipient)}
              style={styles.name}
              pressed={styles.faint}
            >
              <Text as="label" numberOfLines={1} ellipsizeMode="middle" style={{ color: color.white }}>
                {labelOf(recipient)}
              </Text>
            </Touchable>
            <IconButton
              icon="times-circle"
              label={`Remove ${labelOf(recipient)}`}
              size={18}
              color={color.white}
              onPress={() => onRemove(recipient)}
              style={styles.remove}
            />
          </View>
        ))}
        {field && (
          <TextInput
            autoFocus
            autoCorrect={false}
            returnKeyType="search"
            submitBehavior="submit"
            value={field.text}
            onChangeText={field.onChange}
            onSubmitEditing={field.onSubmit}
            placeholder={HINT}
            accessibilityLabel={HINT}
            style={styles.input}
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
  label: { lineHeight: 44, color: color.gray },
  lines: { flex: 1, maxHeight: 3 * 44 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.s },
  chip: {
    maxWidth: '100%',
    height: 32,
    marginVertical: 6,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.blueFill,
  },
  name: { flexShrink: 1, alignSelf: 'stretch', justifyContent: 'center', paddingLeft: space.m },
  faint: { opacity: 0.6 },
  remove: { marginVertical: -6, marginHorizontal: -4 },
  input: { flexGrow: 1, flexBasis: 210, minWidth: 0, height: 44, padding: 0 },
})
