import { Keyboard, StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { isGroup, rowOf } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { useIsTight } from '@/app/widgets/AboveKeyboard'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Avatar } from '@/app/widgets/Avatar'
import { BackButton, TopNavigationBar } from '@/app/widgets/Frame'
import { IconButton } from '@/app/widgets/IconButton'
import { useCall } from '@/app/widgets/IOSCall'
import { TagChip } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { ContactTag } from '@/services/records'
import type { ChatRecord } from './useHistory'

/**
 * The header of a chat: name, number (a tap calls it), and buttons for the attachments and the contact or group
 * details.
 */
export function TopBar({ chat, name: ownName }: { chat: ChatRecord; name: string }) {
  const { open, leave } = useGo()
  const name = ownName || (isGroup(chat) ? 'Group' : '')
  const card = isGroup(chat) ? groupCard : contactCard

  function onPressBack() {
    Keyboard.dismiss()
    leave()
  }

  return (
    <TopNavigationBar>
      <BackButton onPress={onPressBack} />
      <Avatar name={name} phone={chat.customerPhoneNumber} />
      <View style={styles.who}>
        {name !== '' && (
          <Text as="title" numberOfLines={1} accessibilityRole="header" style={styles.name}>
            {name}
          </Text>
        )}
        {!isGroup(chat) && <CallLine mobile={chat.customerPhoneNumber} as={name ? 'preview' : 'title'} />}
      </View>
      <IconButton
        icon="paperclip"
        label={strings.Attachments}
        color={color.white}
        onPress={() => open('Attachment', { user: rowOf(chat) })}
      />
      <IconButton
        icon={card.icon}
        label={card.label}
        color={color.white}
        onPress={() => open(card.route, { user: rowOf(chat) })}
      />
    </TopNavigationBar>
  )
}

const contactCard = { route: 'UserInfo', icon: 'info-circle', label: strings.ContactInfo } as const
const groupCard = { route: 'GroupInfo', icon: 'users', label: strings.GroupDetails } as const

function CallLine({ mobile, as }: { mobile: string; as: 'preview' | 'title' }) {
  const { call, callSheet } = useCall()
  return (
    <>
      <Touchable
        accessibilityLabel={`Call ${mobile}`}
        hitSlop={12}
        onPress={() => call(mobile)}
        style={styles.call}
        pressed={{ opacity: 0.6 }}
      >
        <AppIcon name="phone-alt" size={11} color={color.white} />
        <Text as={as} numberOfLines={1} style={styles.name}>
          {mobile}
        </Text>
      </Touchable>
      {callSheet}
    </>
  )
}

/** The customer's tags below the header, with a link that hides them. */
export function ChatTagStrip({ tags, onPressHide }: { tags: ContactTag[]; onPressHide: () => void }) {
  if (useIsTight()) return null
  return (
    <View style={styles.strip}>
      {tags.map((tag) => (
        <TagChip key={tag.tagId} tag={tag} />
      ))}
      <Touchable onPress={onPressHide} hitSlop={8} pressed={{ opacity: 0.6 }}>
        <Text as="preview" style={styles.hide}>
          {strings.HideTags}
        </Text>
      </Touchable>
    </View>
  )
}

const styles = StyleSheet.create({
  who: { flex: 1, marginLeft: space.m, marginRight: space.xs },
  name: { color: color.white, flexShrink: 1 },
  call: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 6 },
  strip: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  hide: { color: color.gray, marginLeft: space.xs },
})
