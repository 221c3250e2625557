import type { ReactNode } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, screen, space } from '@/app/theme'
import { IconButton } from '@/app/widgets/IconButton'
import { Text, TextInput } from '@/app/widgets/Text'
import type { SegmentCount } from './smsCounter'
import type { Composer } from './useComposer'

type Props = {
  composer: Composer
  isSending: boolean
  onPressSend: () => void
  /** More ways to fill a message, beside the signature */
  tools?: ReactNode
}

/** Where a message is written: the text, the signature under it, and what it will cost. */
export const ChatInput = ({ composer, isSending, onPressSend, tools }: Props) => (
  <View style={styles.composer}>
    <View style={styles.line}>
      <TextInput
        multiline
        value={composer.text}
        onChangeText={composer.onChangeText}
        maxLength={composer.limit}
        placeholder={strings.TypeAMessageOrPasteAnImage}
        accessibilityLabel={strings.Message}
        style={styles.text}
      />
      {isSending && <ActivityIndicator color={color.themeBlue} accessibilityLabel="Sending" style={styles.action} />}
      {!isSending && composer.text.trim() !== '' && (
        <IconButton
          icon="paper-plane"
          label={strings.Send}
          size={18}
          color={color.white}
          onPress={onPressSend}
          style={[styles.action, styles.send]}
        />
      )}
    </View>
    {composer.signature !== '' && (
      <Text as="preview" numberOfLines={2} style={styles.signature}>
        {composer.signature.trim()}
      </Text>
    )}
    <View style={styles.tools}>
      {tools}
      {composer.hasSignature && (
        <IconButton
          icon="signature"
          label={strings.Signature}
          isOn={composer.signature !== ''}
          color={composer.signature ? color.themeBlue : color.themeIconGray}
          onPress={composer.onPressSignature}
        />
      )}
      <View style={styles.counter}>
        <SegmentLabel count={composer.smsCounter} />
      </View>
    </View>
  </View>
)

/** "(73/160)", or in red how many segments a text takes. */
export const SegmentLabel = ({ count: { messages, length, per_message } }: { count: SegmentCount }) => (
  <Text as="label" style={{ color: messages > 1 ? color.redStrong : color.blueText }}>
    {messages > 1 && `${messages} Segments `}({length}/{per_message})
  </Text>
)

const styles = StyleSheet.create({
  composer: {
    paddingTop: space.m,
    paddingHorizontal: space.l,
    backgroundColor: color.themeLightGray,
    borderTopWidth: 1,
    borderTopColor: color.themeDarkGray,
  },
  line: { flexDirection: 'row', alignItems: 'flex-end', gap: space.m },
  text: {
    flex: 1,
    minHeight: 42,
    maxHeight: screen.isiPAD ? 130 : 120,
    paddingVertical: 11,
    paddingHorizontal: space.l,
    borderRadius: 21,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    backgroundColor: color.white,
    textAlignVertical: 'center',
  },
  action: { width: 42, height: 42 },
  send: { borderRadius: radius.pill, backgroundColor: color.blueFill },
  signature: { marginTop: space.s, color: color.hint },
  tools: { height: 44, flexDirection: 'row', alignItems: 'center', marginLeft: -10 },
  counter: { flex: 1, alignItems: 'flex-end' },
})
