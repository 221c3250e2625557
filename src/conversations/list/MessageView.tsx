import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { conversationKey, isOpenChat, type StoreState } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, space, type } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Avatar } from '@/app/widgets/Avatar'
import { Badge } from '@/app/widgets/Badge'
import { SwipeRow, type SwipeAction } from '@/app/widgets/SwipeRow'
import { TagLine } from '@/app/widgets/Tags'
import { Text, textGrowth } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { Conversation, NumberState } from '@/services/records'
import { numberStates } from './rowActions'

type Props = {
  row: Conversation
  time: string
  /** The row is highlighted while a sheet with its actions is open. */
  isHighlighted: boolean
  /** The callbacks get the row as an argument, so that all rows can share the same functions. */
  onPress: (row: Conversation) => void
  onLongPress: (row: Conversation) => void
  onPressState: (row: Conversation, field: keyof NumberState) => void
  actionsOf: (row: Conversation) => { left: SwipeAction[]; right: SwipeAction[] }
}

/** One row of the conversation list. Memoized: only rows whose conversation or time has changed are rendered again. */
export const MessageView = memo(function MessageView(props: Props) {
  const { row, time, isHighlighted, onPress, onLongPress, onPressState, actionsOf } = props
  const { customerFullName, customerPhoneNumber, unreadMessage } = row
  // Selected here and not in the list, so that opening a chat rerenders only this row.
  const isOpen = useSelector((state: StoreState) => isOpenChat(state.conversation, row))
  const tags = row.tags ?? []
  const name = customerFullName?.trim()
  const text = row.messageText?.replace(/\s+/g, ' ')
  const isUnread = Boolean(unreadMessage)
  const states = numberStates.filter(({ field }) => row[field])
  const marks = [...states.map(({ title }) => title), ...tags.map(({ tagName }) => tagName)]
  const count = typeof unreadMessage === 'number' ? unreadMessage : undefined
  const { left, right } = actionsOf(row)
  const growth = textGrowth()

  return (
    <SwipeRow
      id={conversationKey(row)}
      left={left}
      right={right}
      rest={
        <>
          <Avatar name={name} phone={customerPhoneNumber} size={36} />
          <Text as="label" numberOfLines={1}>
            {name || customerPhoneNumber}
          </Text>
        </>
      }
      accessibilityLabel={[name || customerPhoneNumber, isUnread && strings.Unread, count, text, time, ...marks]
        .filter(Boolean)
        .join(', ')}
      accessibilityActions={states.map(({ field, title }) => ({ name: field, label: title }))}
      onAccessibilityAction={({ nativeEvent }) => onPressState(row, nativeEvent.actionName as keyof NumberState)}
      onPress={() => onPress(row)}
      onLongPress={() => onLongPress(row)}
      style={[styles.row, isOpen && styles.open, isHighlighted && styles.highlighted]}
    >
      <Avatar name={name} phone={customerPhoneNumber} />
      <View style={styles.content}>
        <View style={styles.line}>
          <Text as={isUnread ? 'strongName' : 'name'} numberOfLines={1} style={styles.name}>
            {name || customerPhoneNumber}
          </Text>
          <View style={[styles.timeBox, { width: DAY_WIDTH * growth, height: type.small.lineHeight * growth }]}>
            <Text
              as={isUnread ? 'smallStrong' : 'small'}
              style={[styles.time, isOpen && styles.openTime, isUnread && styles.newTime]}
            >
              {breakingAfterDay(time)}
            </Text>
          </View>
        </View>
        <View style={styles.line}>
          <Text as="preview" numberOfLines={2} style={[styles.preview, isUnread && styles.newPreview]}>
            {text}
          </Text>
          {isUnread && <Badge badge={count ?? true} style={styles.badge} />}
        </View>
        {(states.length > 0 || tags.length > 0) && (
          <View style={styles.marks}>
            {states.map(({ field, title, icon }) => (
              <Touchable
                key={field}
                accessibilityLabel={title}
                hitSlop={12}
                onPress={() => onPressState(row, field)}
                style={[styles.state, styles[field]]}
              >
                <AppIcon name={icon} size={12} color={stateColors[field]} />
              </Touchable>
            ))}
            <TagLine tags={tags} />
          </View>
        )}
      </View>
    </SwipeRow>
  )
})

/** The width of the widest day, "Mon, May 30". A narrower box would break it between its digits. */
const DAY_WIDTH = Math.ceil(type.smallStrong.fontSize * 5.9)

/**
 * Allows a line break only between the day and the time. Beside a long name, the time wraps to a second line that is
 * hidden, so that it disappears completely instead of being cut off.
 */
const breakingAfterDay = (time: string) => time.replaceAll(' ', '\u00A0').replace(/(\d),/, '$1\u200B,')

const stateColors = {
  systemWrongNumber: '#8A5A00',
  systemDNT: color.redStrong,
  systemPause: color.gray,
  systemDNR: color.redStrong,
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: space.m,
    paddingLeft: space.l,
    paddingTop: space.m,
    backgroundColor: color.white,
  },
  open: { backgroundColor: color.themeLightBlue2 },
  highlighted: { backgroundColor: color.themeLightGray },
  content: {
    flex: 1,
    gap: 2,
    paddingRight: space.l,
    paddingBottom: space.m,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  line: { flexDirection: 'row', gap: space.m },
  name: { flexShrink: 1 },
  timeBox: { flexGrow: 1, overflow: 'hidden', marginTop: 2 },
  // Higher than its two lines: iOS doesn't wrap the last line that fits, but cuts it off.
  time: { height: type.small.lineHeight * 3, textAlign: 'right', color: color.hint },
  openTime: { color: color.gray },
  newTime: { color: color.blueText },
  preview: { flex: 1, minWidth: 0, color: color.gray },
  newPreview: { color: color.themeDarkText },
  // The negative margin keeps the row as high as without a badge. The list ignores height changes of one point, and the
  // rows below would jump.
  badge: { marginTop: 2, marginBottom: -space.xs },
  marks: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginTop: space.s },
  state: { width: 28, height: 20, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  systemWrongNumber: { backgroundColor: '#FBEFCF' },
  systemDNT: { backgroundColor: '#FBE3E8' },
  systemPause: { backgroundColor: color.themeIconBg },
  systemDNR: { backgroundColor: '#FBE3E8' },
})
