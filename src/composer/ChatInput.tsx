import { useState, type ComponentRef, type ReactNode, type Ref } from 'react'
import { StyleSheet, useWindowDimensions, View, type TextInput as PlainInput } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, size, space } from '@/app/theme'
import { useSettled } from '@/app/useSettled'
import { useIsTight } from '@/app/widgets/AboveKeyboard'
import { AppIcon } from '@/app/widgets/AppIcon'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { IconButton } from '@/app/widgets/IconButton'
import { KeepClear } from '@/app/widgets/KeepClear'
import { Spinner } from '@/app/widgets/Spinner'
import { Text, TextInput } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { leavesFocus } from '@/platform/focus'
import { PasteArea } from '@/platform/PasteArea'
import { FileTiles } from './FileTile'
import { withSignature } from './requests'
import { SegmentLabel } from './SegmentLabel'
import { SelectMedia } from './SelectMedia'
import { getCountSMS } from './smsCounter'
import type { Composer } from './useComposer'
import { useRecorder, type Recorder } from './useRecorder'
import { Microphone, NoteLine, RecordingLine } from './VoiceNote'

type Props = {
  composer: Composer
  field: Ref<ComponentRef<typeof PlainInput>>
  /** False while the composer is covered or in a hidden tab. It then stops recording and playing. */
  isShown: boolean
  disabled: boolean
  /** Shows "Send Now" and "Schedule for Later" instead of the send button. */
  isChoosingTime: boolean
  onChoosingTime: (isChoosing: boolean) => void
  onPressSend: () => void
  onPressSchedule: () => void
  /** Buttons below the text field, before the signature button */
  tools: ReactNode
}

/** The input area of a chat: attached files, text field or voice note, signature, and the number of segments. */
export function ChatInput(props: Props) {
  const { composer, field, isShown, disabled, isChoosingTime, onPressSend, onPressSchedule, tools } = props
  const { text, note, edited, isSending, signature } = composer
  const recorder = useRecorder(isShown && !disabled, composer.onChangeNote)
  const [isFocused, setFocused] = useState(false)
  const isRecording = recorder.mode !== 'idle'
  const { width, height } = useWindowDimensions()
  // Files and buttons are then beside the text field, to leave more space for the messages.
  const isLow = height < size.lowWindow && width > size.lowWindow
  const hasLittleSpace = useIsTight() || isLow

  const files = (
    <SelectMedia
      media={composer.media}
      onChange={composer.onChangeMedia}
      size={isLow ? 48 : undefined}
      style={isLow ? styles.lowStrip : styles.strip}
    />
  )
  const timeChoice = isChoosingTime && (
    <View style={[styles.choice, isLow && styles.lowChoice]}>
      <BottomFlatButton kind="second" title={strings.SendNow} onPress={onPressSend} style={styles.now} />
      <BottomFlatButton title={strings.ScheduleForLater} onPress={onPressSchedule} style={styles.later} />
    </View>
  )
  return (
    <KeepClear style={styles.composer}>
      <View {...leavesFocus} aria-disabled={disabled} style={[styles.shrinks, disabled && styles.disabled]}>
        {edited && <EditBanner onPressCancel={composer.onPressCancelEdit} />}
        {composer.keptFiles.length > 0 && (
          <View style={styles.kept}>
            <FileTiles urls={composer.keptFiles} />
          </View>
        )}
        {!isLow && files}
        <View style={[styles.shrinks, isLow && styles.low]}>
          <View style={[styles.line, isLow && styles.lowLine]}>
            <View style={styles.fields}>
              {isRecording && <RecordingLine recorder={recorder} />}
              {note && <NoteLine note={note} isShown={isShown} onDiscard={() => composer.onChangeNote(undefined)} />}
              {(text.trim() !== '' || !(note || isRecording)) && (
                <PasteArea onPaste={composer.onPaste} style={styles.shrinks}>
                  <TextInput
                    ref={field}
                    multiline
                    value={text}
                    onChangeText={composer.onChangeText}
                    onFocus={() => setFocused(true)}
                    onBlur={() => setFocused(false)}
                    maxLength={Math.max(composer.limit, text.length)}
                    readOnly={disabled || (isSending && edited !== undefined)}
                    placeholder={strings.TypeAMessageOrPasteAnImage}
                    accessibilityLabel={strings.Message}
                    style={[styles.text, isFocused && styles.focused]}
                  />
                </PasteArea>
              )}
            </View>
            <Action {...props} recorder={recorder} />
          </View>
          {signature !== '' && !hasLittleSpace && (
            <Text as="preview" numberOfLines={2} style={styles.signature}>
              {signature.trim()}
            </Text>
          )}
          {isLow && files}
          {(hasLittleSpace && timeChoice) || (
            <View style={styles.tools}>
              {tools}
              {composer.hasSignature && (
                <IconButton
                  icon="signature"
                  label={strings.Signature}
                  isOn={signature !== ''}
                  disabled={disabled}
                  color={signature ? color.themeBlue : color.themeIconGray}
                  onPress={composer.onPressSignature}
                />
              )}
              <View style={isLow ? styles.lowCounter : styles.counter}>
                <Cost composer={composer} />
              </View>
            </View>
          )}
        </View>
        {!hasLittleSpace && timeChoice}
      </View>
    </KeepClear>
  )
}

/** How many segments the text will take. Counted only when the user stops typing, to keep typing fast. */
function Cost({ composer: { text, signature, note, media, keptFiles } }: Pick<Props, 'composer'>) {
  const [counted] = useSettled(text)
  const smsCounter = getCountSMS(withSignature(text && counted, signature), note ? [note] : [...media, ...keptFiles])
  return <SegmentLabel count={smsCounter} />
}

/** The button beside the text field: send, record, stop or close, depending on the state */
function Action({
  composer,
  recorder,
  disabled,
  isChoosingTime,
  onChoosingTime,
  onPressSend,
}: Props & { recorder: Recorder }) {
  if (composer.isSending) return <Spinner label="Sending" style={styles.action} />
  if (recorder.mode === 'locked') {
    return (
      <IconButton
        icon="stop"
        label="Stop recording"
        size={16}
        color={color.white}
        onPress={recorder.finish}
        style={styles.stop}
      />
    )
  }
  if (isChoosingTime) return <IconButton icon="times" label="Close" size={18} onPress={() => onChoosingTime(false)} />
  if (!composer.canSend || recorder.mode === 'held') return <Microphone recorder={recorder} disabled={disabled} />
  return (
    <Touchable
      accessibilityLabel={strings.Send}
      accessibilityHint="Hold to schedule it for later"
      disabled={disabled}
      onPress={onPressSend}
      onLongPress={() => onChoosingTime(true)}
      style={[styles.action, styles.send]}
      pressed={{ backgroundColor: color.blueText }}
    >
      <AppIcon name="paper-plane" size={18} color={color.white} />
    </Touchable>
  )
}

const EditBanner = ({ onPressCancel }: { onPressCancel: () => void }) => (
  <View style={styles.banner}>
    <AppIcon name="pen" size={13} color={color.blueText} />
    <Text as="label" numberOfLines={1} style={styles.bannerText}>
      Editing a scheduled message
    </Text>
    <IconButton icon="times" label="Cancel editing" size={16} onPress={onPressCancel} />
  </View>
)

const styles = StyleSheet.create({
  // If the composer doesn't fit above the keyboard, its text field gets lower. All views around the field shrink with it.
  shrinks: { flexShrink: 1 },
  composer: {
    flexShrink: 1,
    paddingTop: space.m,
    paddingHorizontal: space.l,
    backgroundColor: color.themeLightGray,
    borderTopWidth: 1,
    borderTopColor: color.themeDarkGray,
  },
  disabled: { opacity: 0.7, pointerEvents: 'none' },
  banner: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginTop: -space.m },
  bannerText: { flex: 1, color: color.blueText },
  kept: { marginBottom: space.m },
  strip: { marginTop: -space.xs, marginBottom: space.m },
  line: { flexShrink: 1, flexDirection: 'row', alignItems: 'flex-end', gap: space.m },
  fields: { flex: 1, alignSelf: 'stretch', gap: space.s },
  text: {
    flexShrink: 1,
    minHeight: 44,
    maxHeight: size.composerHeight,
    paddingVertical: 12,
    paddingHorizontal: space.l,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    backgroundColor: color.white,
    textAlignVertical: 'center',
  },
  focused: { borderColor: color.themeBlue },
  action: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  send: { borderRadius: radius.pill, backgroundColor: color.blueFill },
  stop: { borderRadius: radius.pill, backgroundColor: color.redStrong },
  signature: { marginTop: space.s, color: color.hint },
  tools: { height: 44, flexDirection: 'row', alignItems: 'center', marginLeft: -10 },
  counter: { flex: 1, alignItems: 'flex-end' },
  low: {
    flexDirection: 'row-reverse',
    alignItems: 'flex-end',
    gap: space.s,
    marginTop: -space.xs,
    paddingBottom: space.s,
  },
  lowLine: { flex: 1, alignSelf: 'stretch' },
  lowCounter: { minWidth: 64 },
  lowStrip: { maxWidth: '30%' },
  lowChoice: { paddingBottom: 0 },
  choice: { flexDirection: 'row', gap: space.m, paddingBottom: space.m },
  now: { flexGrow: 1, minWidth: 0, paddingHorizontal: space.s },
  later: { flexGrow: 1, paddingHorizontal: space.s },
})
