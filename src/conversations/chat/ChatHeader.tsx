import { StyleSheet, View } from 'react-native'
import { dial } from '@/app/openLink'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Avatar } from '@/app/widgets/Avatar'
import { BackButton, TopNavigationBar } from '@/app/widgets/Frame'
import { TagChip } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { ContactTag, ConversationId } from '@/services/records'

/** Groups have made-up numbers, which nobody can call. */
export const isGroup = ({ customerPhoneNumber }: ConversationId) => customerPhoneNumber.includes('grp')

type TopBarProps = { name?: string | null; chat: ConversationId; onPressBack: () => void }

/** Whose conversation it is. A tap on the number calls it. */
export const TopBar = ({ name, chat, onPressBack }: TopBarProps) => (
  <TopNavigationBar>
    <BackButton onPress={onPressBack} />
    <Avatar name={name} phone={chat.customerPhoneNumber} />
    <View style={styles.who}>
      {Boolean(name?.trim()) && (
        <Text as="title" numberOfLines={1} accessibilityRole="header" style={styles.name}>
          {name}
        </Text>
      )}
      {!isGroup(chat) && <CallLine mobile={chat.customerPhoneNumber} as={name?.trim() ? 'preview' : 'title'} />}
    </View>
  </TopNavigationBar>
)

const CallLine = ({ mobile, as }: { mobile: string; as: 'preview' | 'title' }) => (
  <Touchable
    accessibilityLabel={`Call ${mobile}`}
    hitSlop={10}
    onPress={() => void dial(mobile)}
    style={styles.call}
    pressed={{ opacity: 0.6 }}
  >
    <AppIcon name="phone-alt" size={11} color={color.white} />
    <Text as={as} numberOfLines={1} style={styles.name}>
      {mobile}
    </Text>
  </Touchable>
)

/** The customer's tags under the header, until they are put away. */
export const ChatTagStrip = ({ tags, onPressHide }: { tags: ContactTag[]; onPressHide: () => void }) => (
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

const styles = StyleSheet.create({
  who: { flex: 1, marginLeft: space.m, marginRight: space.l },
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
