import { Fragment, useLayoutEffect, useRef, useState, type ReactNode, type Ref } from 'react'
import { Keyboard, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { color, radius, shadow, space } from '@/app/theme'
import { moveFocusTo } from '@/platform/focus'
import { AppIcon } from './AppIcon'
import { LONG_LIST, type Choice } from './choices'
import { useReveal } from './Form'
import { LongList } from './LongList'
import { TagIcon } from './Tags'
import { Text } from './Text'
import { Touchable } from './Touchable'

type ListProps<T> = {
  data: readonly T[]
  /** The index of the row to which the list scrolls when it opens */
  start?: number
  /** What the user searches for. A changed search starts at the first row. */
  searchText?: string
  /** Shown above and below the rows. They don't scroll. */
  above?: ReactNode
  below?: ReactNode
  children: (record: T, close: () => void) => ReactNode
}

type FrameProps<T> = ListProps<T> & {
  header: string
  /** Nothing is chosen yet, and the header shows a placeholder. */
  isHint: boolean
  /** Label for screen readers, if the header shows only the choice */
  label?: string
  disabled?: boolean
  /** Marks the choice as the reason why the last attempt failed. */
  isRefused?: boolean
  onOpen?: () => void
}

/** A card with a header that opens and closes a scrolling list of choices. */
export function DropDown<T>({ header, isHint, label, disabled, isRefused, onOpen, ...list }: FrameProps<T>) {
  const [isOpen, setOpen] = useState(false)
  const opener = useRef<View>(null)

  const toggle = () => {
    Keyboard.dismiss()
    if (!isOpen) onOpen?.()
    setOpen(!isOpen)
  }
  /** The pressed row disappears, and would take the focus with it. */
  const close = () => {
    setOpen(false)
    if (opener.current) moveFocusTo(opener.current)
  }

  return (
    <View style={[styles.card, isOpen && styles.open, disabled && styles.disabled, isRefused && styles.refused]}>
      <Header {...{ header, isHint, label, disabled, isOpen }} ref={opener} onPress={toggle} />
      {isOpen && <OpenList {...list} close={close} />}
    </View>
  )
}

type HeaderProps = Pick<FrameProps<unknown>, 'header' | 'isHint' | 'label' | 'disabled'> & {
  onPress: () => void
  isOpen?: boolean
  ref?: Ref<View>
}

/** Looks like a closed `DropDown`, for a choice that is made in a sheet or a dialog. */
export const SheetField = ({ isRefused, ...header }: HeaderProps & { isRefused?: boolean }) => (
  <View style={[styles.card, isRefused && styles.refused]}>
    <Header {...header} />
  </View>
)

const Header = ({ header, isHint, label, disabled, isOpen, onPress, ref }: HeaderProps) => (
  <Touchable
    ref={ref}
    accessibilityLabel={label && header && label !== header ? `${label}, ${header}` : header || label}
    aria-expanded={isOpen}
    disabled={disabled}
    onPress={onPress}
    style={styles.header}
  >
    {/* Three lines hold the names of all weekdays on the narrowest phone. */}
    <Text numberOfLines={3} style={[styles.title, isHint && styles.hint]}>
      {header}
    </Text>
    {!disabled && <AppIcon name={isOpen ? 'caret-down' : 'caret-right'} size={16} />}
  </Touchable>
)

export const ROW_HEIGHT = 44

function OpenList<T>({
  data,
  start = 0,
  searchText = '',
  above,
  below,
  children,
  close,
}: ListProps<T> & { close: () => void }) {
  const frame = useRef<View>(null)
  const scroller = useRef<ScrollView>(null)
  const reveal = useReveal()
  const { height } = useWindowDimensions()
  const maxHeight = Math.max(3.5 * ROW_HEIGHT, height * 0.3)
  // Starts one row before the chosen one, so that the user sees that there are more above.
  const first = Math.max(0, start - 1)

  useLayoutEffect(() => {
    if (first > 0) scroller.current?.scrollTo({ y: first * ROW_HEIGHT, animated: false })
  }, [first, data.length])

  return (
    <View ref={frame} onLayout={() => frame.current && reveal(frame.current)}>
      {above}
      {data.length > LONG_LIST ? (
        <View style={{ height: maxHeight }}>
          <LongList
            // Remounts the list for other rows, so that the results of a search start at the first row.
            key={`${data.length}:${searchText}`}
            data={data}
            initialScrollIndex={first || undefined}
            nestedScrollEnabled
            keyboardShouldPersistTaps="handled"
            renderItem={({ item }) => <>{children(item, close)}</>}
          />
        </View>
      ) : (
        <ScrollView ref={scroller} nestedScrollEnabled keyboardShouldPersistTaps="handled" style={{ maxHeight }}>
          {data.map((record, index) => (
            <Fragment key={index}>{children(record, close)}</Fragment>
          ))}
        </ScrollView>
      )}
      {below}
    </View>
  )
}

type ChoiceProps = Omit<Choice, 'id'> & { isChosen: boolean; onPress: () => void; isOneOfMany?: boolean }

/** A row in a list of choices, with a check mark if it is chosen. */
export const ChoiceRow = ({ title, tag, isChosen, onPress, disabled, isOneOfMany = false }: ChoiceProps) => (
  <Touchable
    accessibilityRole={isOneOfMany ? 'checkbox' : 'radio'}
    accessibilityLabel={title}
    aria-checked={isChosen}
    onPress={onPress}
    disabled={disabled}
    style={styles.row}
  >
    {tag && <TagIcon tag={tag} size={13} />}
    <Text
      as={isChosen ? 'strongName' : 'body'}
      numberOfLines={2}
      style={[styles.title, !isChosen && styles.plain, disabled && styles.faint]}
    >
      {title}
    </Text>
    {isChosen && <AppIcon name="check" size={16} color={color.themeBlue} />}
  </Touchable>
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
  refused: { borderColor: color.redStrong, borderWidth: 2, margin: -1 },
  header: { minHeight: 46, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingHorizontal: 14 },
  // Two lines, because some choices differ only at the end.
  title: { flex: 1, marginVertical: space.xs },
  hint: { color: color.hint },
  row: {
    minHeight: ROW_HEIGHT,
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
