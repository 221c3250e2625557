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
import { limitFor, SLOT_KINDS, typed, withPlaceholder, type SlotKind, type SlotRules } from './slotKinds'
import { getCountSMS } from './smsCounter'

/** What a slot holds. Blasts and campaigns only ever get ids of the library. */
export type SlotValue<Kind extends SlotKind = SlotKind> = {
  text: string
  media: (Kind extends 'blast' | 'dripStep' | 'campaign' ? string : Media)[]
}

type Props<Kind extends SlotKind> = {
  kind: Kind
  text: string
  media: Readonly<SlotValue<Kind>['media']>
  onChange: (value: SlotValue<Kind>) => void
  /** The label above it */
  title?: string
  /** Its name for those who can't see it, where the title is none or doesn't tell it from other slots */
  label?: string
  /** What the empty field says */
  hint?: string
  /** Whose library is offered */
  clientIds?: string
  /** In place of the account's */
  placeholders?: readonly string[]
  /** Not every account may send files everywhere. */
  offersMedia?: boolean
  /** More buttons, after the slot's own */
  tools?: ReactNode
  isRefused?: boolean
  readOnly?: boolean
}

/**
 * One message of a form: its text, its files, the ways to fill it, and what it will cost. A screen may hold dozens:
 * only the one that changes is drawn again, and sheets exist only while they are open.
 */
export function MessageSlot<Kind extends SlotKind>({ onChange, ...props }: Props<Kind>) {
  const { text, media } = props
  // A kind's file options decide whether device files can arrive, which the types can't follow.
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
          onChangeText={(next) => onChange({ text: typed(text, next, rules) })}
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
          uploadJoins={rules.uploadJoins}
          repeatsFiles={rules.repeatsFiles}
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
  // Drawn over the content, so that nothing moves when it gets thicker.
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
