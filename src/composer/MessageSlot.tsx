import { memo, useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { shallowEqual } from 'react-redux'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { useLatest } from '@/app/useLatest'
import { IconButton } from '@/app/widgets/IconButton'
import { Text, TextInput } from '@/app/widgets/Text'
import type { Media } from './attachments'
import { CharactersLeft } from './CharactersLeft'
import { MediaSource } from './MediaSource'
import { placeholderIcon, Placeholders } from './Placeholders'
import { SegmentLabel } from './SegmentLabel'
import { SelectMedia } from './SelectMedia'
import { limitFor, SLOT_KINDS, withinLimit, withPlaceholder, type SlotKind, type SlotRules } from './slotKinds'
import { getCountSMS } from './smsCounter'

/** The content of a slot. Blasts and campaigns can only have library files, not device files. */
export type SlotValue<Kind extends SlotKind = SlotKind> = {
  text: string
  media: (Kind extends 'blast' | 'dripStep' | 'campaign' ? string : Media)[]
}

type Props<Kind extends SlotKind> = {
  kind: Kind
  text: string
  media: Readonly<SlotValue<Kind>['media']>
  onChange: (value: SlotValue<Kind>) => void
  /** The visible label above the field */
  title?: string
  /** The name for screen readers, if there is no title or several slots have the same one */
  label?: string
  /** The text field's placeholder */
  hint?: string
  /** The clients whose media library is shown. Default: those of the session. */
  clientIds?: string
  /** The tokens that can be inserted. Default: those of the account. */
  placeholders?: readonly string[]
  /** Whether files can be attached. Some accounts may not send files. Default: true. */
  offersMedia?: boolean
  /** More buttons, shown after the slot's own */
  tools?: ReactNode
  isRefused?: boolean
  readOnly?: boolean
}

/**
 * A form field for one message: text, files, buttons that insert something, and a counter. A screen can have dozens of
 * them, so only the slot that changes is rendered again.
 */
export function MessageSlot<Kind extends SlotKind>({ onChange, ...props }: Props<Kind>) {
  const { text, media } = props
  // The cast is safe: the file options of each kind in `SLOT_KINDS` only add files that its `SlotValue` allows.
  const change = useLatest((part: Partial<SlotValue>) => onChange({ text, media, ...part } as SlotValue<Kind>))
  return <Slot {...props} onChange={change} />
}

type SlotProps = Omit<Props<SlotKind>, 'onChange'> & { onChange: (part: Partial<SlotValue>) => void }

const isSame = ({ media, ...rest }: SlotProps, { media: nextMedia, ...nextRest }: SlotProps) =>
  shallowEqual(media, nextMedia) && shallowEqual(rest, nextRest)

const Slot = memo(function Slot(props: SlotProps) {
  const { kind, text, media, onChange, title, label, hint, clientIds, isRefused, readOnly } = props
  const [isFocused, setFocused] = useState(false)
  const rules: SlotRules = SLOT_KINDS[kind]

  return (
    <View role="group" aria-label={label ?? title} style={styles.slot}>
      {title && (
        <Text as="label" style={styles.title}>
          {title}
        </Text>
      )}
      <View style={[styles.box, readOnly && styles.readOnly]}>
        <TextInput
          multiline
          value={text}
          onChangeText={(next) => onChange({ text: withinLimit(text, next, rules) })}
          maxLength={limitFor(text, rules)}
          readOnly={readOnly}
          placeholder={readOnly ? undefined : (hint ?? strings.WriteYourMessage)}
          accessibilityLabel={label ?? title ?? strings.Message}
          aria-invalid={isRefused}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          style={styles.text}
        />
        <SelectMedia
          media={media}
          onChange={readOnly ? undefined : (kept) => onChange({ media: kept })}
          clientIds={clientIds}
          style={styles.strip}
        />
        {!readOnly && <Tools {...props} />}
        <View style={[styles.border, isFocused && !readOnly && styles.focused, isRefused && styles.refused]} />
      </View>
    </View>
  )
}, isSame)

function Tools({ kind, text, media, onChange, clientIds, placeholders, offersMedia = true, tools }: SlotProps) {
  const [sheet, setSheet] = useState<'library' | 'placeholders'>()
  const onClosed = () => setSheet(undefined)
  const rules: SlotRules = SLOT_KINDS[kind]
  const insert = useLatest((token: string) => onChange({ text: withPlaceholder(text, token, rules) }))

  return (
    <View style={styles.tools}>
      {offersMedia && <IconButton icon="images" label={strings.MediaLibrary} onPress={() => setSheet('library')} />}
      <IconButton {...placeholderIcon} label={strings.InsertDynamicText} onPress={() => setSheet('placeholders')} />
      {tools}
      <View style={styles.counter}>
        {rules.counts === 'segments' ? (
          <SegmentLabel count={getCountSMS(text, media)} />
        ) : (
          <CharactersLeft used={text.length} limit={rules.limit} />
        )}
      </View>
      {offersMedia && (
        <MediaSource
          open={sheet === 'library'}
          onClosed={onClosed}
          media={media}
          onChange={(chosen) => onChange({ media: chosen })}
          options={rules.options}
          attachesUploads={rules.attachesUploads}
          allowsDuplicates={rules.allowsDuplicates}
          clientIds={clientIds}
        />
      )}
      <Placeholders open={sheet === 'placeholders'} onClosed={onClosed} onSelect={insert} placeholders={placeholders} />
    </View>
  )
}

const styles = StyleSheet.create({
  slot: { gap: 6 },
  title: { color: color.gray },
  box: { borderRadius: radius.m, backgroundColor: color.white },
  readOnly: { backgroundColor: color.themeLightGray },
  // Covers the content, so that nothing moves when the border gets thicker.
  border: {
    ...StyleSheet.absoluteFill,
    pointerEvents: 'none',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
  },
  focused: { borderWidth: 2, borderColor: color.themeBlue },
  refused: { borderWidth: 2, borderColor: color.redStrong },
  text: { minHeight: 104, maxHeight: 240, paddingVertical: space.m, paddingHorizontal: 15, textAlignVertical: 'top' },
  strip: { marginHorizontal: 15, marginBottom: space.m },
  tools: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.xs,
    paddingRight: 15,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
  },
  counter: { flex: 1, alignItems: 'flex-end' },
})
