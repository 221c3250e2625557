import { useState, type ReactNode } from 'react'
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { color, radius, shadow, space } from '../theme'
import { AppIcon } from './AppIcon'
import { Text } from './Text'
import { Touchable } from './Touchable'

type FrameProps = {
  header: string
  /** Nothing is chosen yet: the header is a hint. */
  isHint: boolean
  /** What it is for, when the header only shows the choice */
  label?: string
  disabled?: boolean
  children: (close: () => void) => ReactNode
}

/** A card whose header opens it into a list of choices, which scrolls inside it. */
export function DropDown({ header, isHint, label, disabled, children }: FrameProps) {
  const [isOpen, setOpen] = useState(false)
  const { height } = useWindowDimensions()
  return (
    <View style={[styles.card, isOpen && styles.open, disabled && styles.disabled]}>
      <Touchable
        accessibilityLabel={label ? `${label}, ${header}` : header}
        aria-expanded={isOpen}
        disabled={disabled}
        onPress={() => setOpen(!isOpen)}
        style={styles.header}
      >
        <Text numberOfLines={1} style={[styles.title, isHint && styles.hint]}>
          {header}
        </Text>
        {!disabled && <AppIcon name={isOpen ? 'caret-down' : 'caret-right'} size={16} />}
      </Touchable>
      {isOpen && (
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={{ maxHeight: height * 0.3 }}>
          {children(() => setOpen(false))}
        </ScrollView>
      )}
    </View>
  )
}

type ChoiceProps = { title: string; isChosen: boolean; onPress: () => void; disabled?: boolean; isOneOfMany?: boolean }

/** One line of a list of choices, ticked when chosen. */
export const ChoiceRow = ({ title, isChosen, onPress, disabled, isOneOfMany = false }: ChoiceProps) => (
  <Touchable
    accessibilityRole={isOneOfMany ? 'checkbox' : 'radio'}
    accessibilityLabel={title}
    aria-checked={isChosen}
    onPress={onPress}
    disabled={disabled}
    style={styles.row}
  >
    <Text as={isChosen ? 'strongName' : 'body'} numberOfLines={1} style={[styles.title, !isChosen && styles.plain, disabled && styles.faint]}>
      {title}
    </Text>
    {isChosen && <AppIcon name="check" size={16} color={color.themeBlue} />}
  </Touchable>
)

type SingleProps<T> = {
  data: readonly T[]
  labelOf: (record: T) => string
  isChosen: (record: T) => boolean
  onChoose: (record: T) => void
  /** Shown while nothing is chosen */
  placeholder: string
  /** The label that stands above it */
  label?: string
  isDisabled?: (record: T) => boolean
  disabled?: boolean
}

/** Picks one record of a short list; the list closes with the choice. */
export function SingleTag<T>({ data, labelOf, isChosen, onChoose, placeholder, label, isDisabled, disabled }: SingleProps<T>) {
  const chosen = data.find(isChosen)
  return (
    <DropDown header={chosen ? labelOf(chosen) : placeholder} isHint={!chosen} label={label} disabled={disabled}>
      {(close) =>
        data.map((record, index) => (
          <ChoiceRow
            key={index}
            title={labelOf(record)}
            isChosen={record === chosen}
            disabled={isDisabled?.(record)}
            onPress={() => {
              onChoose(record)
              close()
            }}
          />
        ))
      }
    </DropDown>
  )
}

type MultiProps<T> = {
  data: readonly T[]
  labelOf: (record: T) => string
  isChosen: (record: T) => boolean
  onToggle: (record: T) => void
  /** Tells how many are chosen, or asks to choose. */
  header: string
  disabled?: boolean
}

/** Marks any number of records; the list stays open until its header is pressed. */
export const MultiTag = <T,>({ data, labelOf, isChosen, onToggle, header, disabled }: MultiProps<T>) => (
  <DropDown header={header} isHint={!data.some(isChosen)} disabled={disabled}>
    {() =>
      data.map((record, index) => (
        <ChoiceRow key={index} isOneOfMany title={labelOf(record)} isChosen={isChosen(record)} onPress={() => onToggle(record)} />
      ))
    }
  </DropDown>
)

const styles = StyleSheet.create({
  card: {
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    backgroundColor: color.white,
    overflow: 'hidden',
  },
  open: shadow.raised,
  disabled: { backgroundColor: color.themeLightGray },
  header: { height: 46, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingHorizontal: 14 },
  title: { flex: 1 },
  hint: { color: color.hint },
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: 14,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
  },
  plain: { color: color.gray },
  faint: { color: color.themePlaceholder },
})
