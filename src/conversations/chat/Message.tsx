/*
 * Draws one message of a conversation: a bubble with its files and text, a row of buttons while it
 * is still scheduled, and a closing line with the time and status. It keeps no state of its own.
 * Presses are passed up through `onAction` with the name of the action, the message and, for a
 * file, its url, so the parent decides what they do. Links in the text are the exception and are
 * opened here. Whether the business wrote the message decides the side, the colours and how the
 * closing line is laid out.
 */
import { memo } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { linksIn } from '@/app/links'
import { openLink } from '@/app/openLink'
import { isFromBusiness, isPending } from '@/app/store'
import { color, radius, size, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { IconButton } from '@/app/widgets/IconButton'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { kindOf } from '@/composer/attachments'
import { FileButton } from '@/composer/FileTile'
import type { ConversationMessage } from '@/services/records'
import { hasFailed, writerOf } from './bubbles'

/**
 * The buttons appear in this order. `as const` keeps the action names as literal types, so a new
 * entry also widens `Action`, and whoever implements `OnAction` must handle it. Each name is a
 * React key too and must be unique.
 */
const PENDING_ACTIONS = [
  { action: 'edit', icon: 'pen', label: 'Edit scheduled message' },
  { action: 'readdress', icon: 'user-alt', label: 'Change recipient' },
  { action: 'reschedule', icon: 'calendar-alt', label: 'Reschedule' },
  { action: 'deletePending', icon: 'trash-alt', label: 'Delete scheduled message' },
] as const

/**
 * The last three come from the bubble itself: a long press on the text, a press on a file and a
 * long press on a file.
 */
type Action = (typeof PENDING_ACTIONS)[number]['action'] | 'textOptions' | 'openFile' | 'fileOptions'

/** Called for a press on a message. For its files, `url` is the pressed one. */
export type OnAction = (action: Action, message: ConversationMessage, url?: string) => void

type Props = {
  /**
   * `memo` compares by reference, so a changed message must be a new object to be drawn again.
   */
  message: ConversationMessage
  /**
   * Already formatted. As a string it is compared by value, so an unchanged time doesn't cause a
   * redraw.
   */
  time: string
  /** The next message belongs to the same group (see `belongTogether`). Only the last one of a group shows the time. */
  isFollowed: boolean
  /**
   * Should stay the same function between renders, or `memo` saves nothing.
   */
  onAction: OnAction
}

/** One message: a bubble at the left or right, and below it the time and the delivery status. */
export const Message = memo(function Message({ message, time, isFollowed, onAction }: Props) {
  // Either can be missing. Empty urls are dropped before the index becomes the key, so `['', 'a']`
  // gives one file with key 0.
  const { messageText, attachmentUrls } = message
  const isOwn = isFromBusiness(message)
  const ink = { color: isOwn ? color.white : color.themeDarkText }
  // Shared with the links, which take their own touches and would otherwise not react to a long
  // press.
  const onLongPress = () => onAction('textOptions', message)
  // Says to screen readers what others see by the bubble's side and colour, and by the line below its group.
  const origin = <Text style={styles.unseen}>{`${writerOf(message)}, ${time}`}</Text>

  return (
    <View style={[styles.message, isFollowed && styles.followed]}>
      <View style={[styles.bubble, isOwn ? styles.own : styles.customers]}>
        {!messageText && origin}
        {attachmentUrls?.filter(Boolean).map((url, index) => (
          <Attachment key={index} message={message} url={url} onAction={onAction} />
        ))}
        {messageText ? (
          <Touchable accessibilityRole="none" onLongPress={onLongPress} style={styles.text} pressed={styles.still}>
            {origin}
            <Text style={ink}>
              {linksIn(messageText.trim()).map(({ text, url }, index) =>
                url ? (
                  <Text
                    key={index}
                    role="link"
                    style={[styles.link, ink]}
                    onPress={() => void openLink(url)}
                    onLongPress={onLongPress}
                  >
                    {text}
                  </Text>
                ) : (
                  text
                ),
              )}
            </Text>
          </Touchable>
        ) : null}
      </View>
      {isPending(message) && (
        <View style={styles.actions}>
          {PENDING_ACTIONS.map(({ action, ...button }) => (
            <IconButton
              key={action}
              {...button}
              size={16}
              color={color.white}
              onPress={() => onAction(action, message)}
            />
          ))}
        </View>
      )}
      {!isFollowed && <DeliveryStatus message={message} time={time} />}
    </View>
  )
})

function Attachment({ message, url, onAction }: Pick<Props, 'message' | 'onAction'> & { url: string }) {
  const { width } = useWindowDimensions()
  const { kind } = kindOf(url)
  // An image takes half the window's width up to 220: 200 in a window of 400, and 220 from 440 on.
  return (
    <FileButton
      url={url}
      size={kind === 'image' ? Math.min(220, width * 0.5) : 72}
      onPress={() => onAction('openFile', message, url)}
      onLongPress={() => onAction('fileOptions', message, url)}
    />
  )
}

/** The line below a bubble: the time, the delivery status and the colleague who sent it. */
function DeliveryStatus({ message, time }: Pick<Props, 'message' | 'time'>) {
  const isOwn = isFromBusiness(message)
  // "Sent" and "Ann" give "Sent: Ann". A customer's message leaves out the status text, and if
  // nothing remains the result is an empty string.
  const status = [isOwn && message.messageStatusText, message.username].filter(Boolean).join(': ')
  const isFailed = hasFailed(message)
  // A failed status gets its own red line, and a second counterweight takes its place below, so
  // the time stays centred. The time is hidden from screen readers because the bubble already says
  // it.
  return (
    <>
      {isFailed && (
        <View style={styles.failure}>
          <AppIcon name="exclamation-circle" size={13} color={color.redStrong} />
          <Text as="smallStrong" style={styles.failed}>
            {status}
          </Text>
        </View>
      )}
      <View style={[styles.below, !isOwn && styles.mirrored]}>
        <View style={styles.counterweight} />
        <Text as="small" aria-hidden style={styles.time}>
          {time}
        </Text>
        {status === '' || isFailed ? (
          <View style={styles.counterweight} />
        ) : (
          <Text as="small" style={[styles.status, isOwn && styles.atRight]}>
            {status}
          </Text>
        )}
      </View>
    </>
  )
}

/** The minimum width of the status. The time is centred until a longer status pushes it aside. */
const STATUS_WIDTH = 96

/**
 * In the line below a bubble, the counterweight gives way long before the status does. Leaving out
 * the gaps, a row of 300 with a time of 50 and a status of 200 is 46 too narrow, so the
 * counterweight shrinks from 96 to about 50 while the status keeps its width. `unseen` is tiny and
 * transparent because `display: 'none'` would hide it from screen readers too.
 */
const styles = StyleSheet.create({
  message: { paddingHorizontal: space.l, paddingBottom: space.m },
  followed: { paddingBottom: space.xs },
  bubble: {
    maxWidth: size.bubbleWidth,
    gap: space.s,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: radius.l,
  },
  own: { alignSelf: 'flex-end', backgroundColor: color.blueFill, borderBottomRightRadius: radius.s },
  customers: { alignSelf: 'flex-start', backgroundColor: color.themeMidGray, borderBottomLeftRadius: radius.s },
  // Negative margins and the same padding, so that the text can be pressed up to the bubble's edge.
  text: { marginVertical: -space.s, marginHorizontal: -14, paddingVertical: space.s, paddingHorizontal: 14 },
  still: {},
  unseen: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', color: 'transparent', userSelect: 'none' },
  link: { textDecorationLine: 'underline' },
  actions: {
    alignSelf: 'flex-end',
    flexDirection: 'row',
    marginTop: 2,
    paddingHorizontal: space.xs,
    borderRadius: radius.l,
    borderTopRightRadius: radius.s,
    backgroundColor: color.blueFill,
  },
  failure: { flexDirection: 'row', justifyContent: 'flex-end', alignItems: 'center', gap: 6, marginTop: space.xs },
  failed: { flexShrink: 1, textAlign: 'right', color: color.redStrong },
  below: { flexDirection: 'row', gap: space.s, marginTop: space.xs },
  mirrored: { flexDirection: 'row-reverse' },
  counterweight: { flexGrow: 1, flexShrink: 10_000, flexBasis: STATUS_WIDTH },
  time: { flexShrink: 0, color: color.hint },
  status: { flexGrow: 1, flexShrink: 1, minWidth: STATUS_WIDTH, color: color.hint },
  atRight: { textAlign: 'right' },
})
