import { memo } from 'react'
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native'
import { messageTime } from '@/app/dateUtils'
import { linksIn } from '@/app/links'
import { openLink } from '@/app/openLink'
import { color, radius, screen, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { ServerImage } from '@/app/widgets/ServerImage'
import { Text } from '@/app/widgets/Text'
import { kindOf } from '@/conversations/composer/attachments'
import type { ConversationMessage } from '@/services/records'

type Props = {
  message: ConversationMessage
  /** The next message follows at once and from the same side: it carries the time for both. */
  isFollowed: boolean
  onLongPress: (message: ConversationMessage) => void
}

export const isOurs = ({ messageDirection }: ConversationMessage) => messageDirection !== 'INCM'

/** One message: a bubble on its sender's side, and below it when it was sent and what became of it. */
export const Message = memo(function Message({ message, isFollowed, onLongPress }: Props) {
  const { messageText, attachmentUrls, messageStatusText, username, sentReceiveDatetime } = message
  const isOwn = isOurs(message)
  const ink = isOwn ? color.white : color.themeDarkText
  const status = [isOwn && messageStatusText, username].filter(Boolean).join(': ')

  return (
    <View style={[styles.message, isFollowed && styles.followed]}>
      <Pressable
        onLongPress={messageText ? () => onLongPress(message) : undefined}
        style={[styles.bubble, isOwn ? styles.own : styles.customers]}
      >
        {attachmentUrls?.filter(Boolean).map((url) => (
          <FileTile key={url} url={url} />
        ))}
        {Boolean(messageText) && (
          <Text style={{ color: ink }}>
            {linksIn(messageText ?? '').map(({ text, url }, index) =>
              url ? (
                <Text key={index} role="link" style={[styles.link, { color: ink }]} onPress={() => void openLink(url)}>
                  {text}
                </Text>
              ) : (
                text
              ),
            )}
          </Text>
        )}
      </Pressable>
      {!isFollowed && (
        <View style={styles.below}>
          <Text as="small" style={styles.time}>
            {messageTime(sentReceiveDatetime, 'h:mm A')}
          </Text>
          {status !== '' && (
            <Text as="small" numberOfLines={1} style={[styles.status, isOwn ? styles.atRight : styles.atLeft]}>
              {status}
            </Text>
          )}
        </View>
      )}
    </View>
  )
})

/** An attachment: its picture, or the sign of its kind. */
function FileTile({ url }: { url: string }) {
  const { width } = useWindowDimensions()
  const { kind, icon } = kindOf(url)
  const side = Math.min(220, width * 0.5)
  return kind === 'image' ? (
    <ServerImage url={url} style={{ width: side, height: side, borderRadius: radius.m }} />
  ) : (
    <View style={styles.file} role="img" aria-label={kind}>
      <AppIcon name={icon} size={32} color={color.themeBlue} />
    </View>
  )
}

const styles = StyleSheet.create({
  message: { paddingHorizontal: space.l, paddingBottom: space.m },
  followed: { paddingBottom: space.xs },
  bubble: {
    maxWidth: screen.isiPAD ? '60%' : '78%',
    gap: space.s,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: radius.l,
  },
  own: { alignSelf: 'flex-end', backgroundColor: color.blueFill, borderBottomRightRadius: radius.s },
  customers: { alignSelf: 'flex-start', backgroundColor: color.themeMidGray, borderBottomLeftRadius: radius.s },
  link: { textDecorationLine: 'underline' },
  below: { marginTop: space.xs },
  time: { textAlign: 'center', color: color.hint },
  status: { position: 'absolute', maxWidth: '33%', color: color.hint },
  atLeft: { left: 0 },
  atRight: { right: 0 },
  file: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: color.themeIconBg,
  },
})
