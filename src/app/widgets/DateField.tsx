import type { Dayjs } from 'dayjs'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { DateLike } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { AppIcon, type IconName } from './AppIcon'
import { dateOf, type DateLimits, type DateMode } from './dateLimits'
import { DatePicker } from './DatePicker'
import { IconButton } from './IconButton'
import { Text } from './Text'
import { Touchable } from './Touchable'

type BoxProps = {
  /** Label for screen readers, and the default title of the picker */
  label: string
  /** Shown while there is no value. Default: `label`. */
  placeholder?: string
  disabled?: boolean
  /** Marks the field as the reason why the last attempt failed. */
  isRefused?: boolean
  /** For narrow columns: hides the icon to leave more space for the text. */
  isNarrow?: boolean
  /** Shows a button that clears the field. */
  onClear?: () => void
}

type Props = BoxProps &
  DateLimits & {
    value?: DateLike | null
    onChange: (chosen: Dayjs) => void
    /** The format of the shown value, as a dayjs pattern */
    format?: string
    /** The picker's title. Default: `label`. */
    title?: string
    /** Shown if there is no `value`, for example stored text that isn't a valid time */
    text?: string
  }

const formats = { date: 'M/DD/YYYY', time: 'h:mm A', datetime: 'M/DD/YYYY h:mm A' }

/** Shows a day as "3/07/2024". Opens a calendar to change it. */
export const DateField = (props: Props) => <PickedField mode="date" {...props} />

/** Shows a time of day as "9:30 AM". */
export const TimeField = (props: Props) => <PickedField mode="time" {...props} />

export const DateTimeField = (props: Props) => <PickedField mode="datetime" {...props} />

function PickedField({ mode, value, onChange, min, max, format, title, text, ...box }: Props & { mode: DateMode }) {
  const [isOpen, setOpen] = useState(false)
  const shown = dateOf(value)?.format(format ?? formats[mode]) ?? text
  return (
    <>
      <PickerBox
        {...box}
        text={shown}
        icon={mode === 'time' ? 'clock' : 'calendar-alt'}
        onPress={() => setOpen(true)}
      />
      {isOpen && (
        <DatePicker
          title={title ?? box.label}
          {...{ mode, value, min, max }}
          onClose={() => setOpen(false)}
          onSubmit={(chosen) => {
            setOpen(false)
            onChange(chosen)
          }}
        />
      )}
    </>
  )
}

type RangeProps = BoxProps & {
  from?: DateLike | null
  to?: DateLike | null
  /** Shown for an end without a value, for example stored text that isn't a valid time */
  text?: { from?: string; to?: string }
  /**
   * Called separately for each end as soon as the user has chosen it. If the user then cancels "To", the new "From" is
   * kept.
   */
  onChange: (end: 'from' | 'to', time: Dayjs) => void
}

/** Shows "10:00 AM - 5:00 PM". Opens a picker for "From" and then one for "To". */
export function TimeRangeField({ from, to, text, onChange, ...box }: RangeProps) {
  const [asking, setAsking] = useState<{ from?: Dayjs }>()
  const ends = [dateOf(from)?.format(formats.time) ?? text?.from, dateOf(to)?.format(formats.time) ?? text?.to]
  const start = asking?.from
  return (
    <>
      <PickerBox
        {...box}
        text={ends.every(Boolean) ? ends.join(' - ') : ''}
        icon="clock"
        onPress={() => setAsking({})}
      />
      {asking && (
        <DatePicker
          key={start ? 'To' : 'From'}
          mode="time"
          title={start ? strings.ToUpper : strings.From}
          value={start ? to : from}
          min={start}
          onClose={() => setAsking(undefined)}
          onSubmit={(chosen) => {
            setAsking(start ? undefined : { from: chosen })
            onChange(start ? 'to' : 'from', chosen)
          }}
        />
      )}
    </>
  )
}

type Shown = { text?: string; icon?: IconName; onPress: () => void }

/** The visible part of a field whose value is chosen in a dialog. */
export function PickerBox({
  label,
  placeholder = label,
  disabled,
  isRefused,
  isNarrow,
  onClear,
  text,
  icon,
  onPress,
}: BoxProps & Shown) {
  const shown = text || placeholder
  const clear = text && !disabled ? onClear : undefined
  return (
    <View style={[styles.box, disabled && styles.disabled, isRefused && styles.refused]}>
      <Touchable
        accessibilityLabel={text || !label.includes(placeholder) ? `${label}, ${shown}` : label}
        disabled={disabled}
        onPress={onPress}
        style={[styles.field, isNarrow && styles.narrow]}
      >
        <Text numberOfLines={1} style={[styles.text, isNarrow && styles.centred, !text && styles.hint]}>
          {shown}
        </Text>
        {!disabled && !clear && !isNarrow && icon && <AppIcon name={icon} size={16} />}
      </Touchable>
      {clear && <IconButton icon="times-circle" size={16} label={`Clear ${label}`} onPress={clear} />}
    </View>
  )
}

const styles = StyleSheet.create({
  box: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    backgroundColor: color.white,
    overflow: 'hidden',
  },
  disabled: { backgroundColor: color.themeLightGray },
  refused: { borderColor: color.redStrong, borderWidth: 2 },
  field: {
    flex: 1,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingLeft: 14,
    paddingRight: space.m,
  },
  narrow: { paddingLeft: 0, paddingRight: 0 },
  text: { flex: 1 },
  centred: { textAlign: 'center' },
  hint: { color: color.hint },
})
