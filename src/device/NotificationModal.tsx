import { StyleSheet, View } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { Sheet } from '@/app/widgets/Sheet'
import { Text } from '@/app/widgets/Text'
import { fail } from '@/calls/runCall'
import { openNotificationSettings } from '@/platform/push'

const reasons = [
  { icon: 'comment', text: 'Find out when you receive messages' },
  { icon: 'users', text: 'Learn about new Text Blast templates' },
  { icon: 'cog', text: 'Change this setting at any time' },
] as const

/** Asks a user who hasn't allowed notifications to do so. */
export const NotificationModal = (sheet: { open: boolean; onClosed: () => void }) => (
  <Sheet isPlain title="Turn on Notifications for Quillory" {...sheet}>
    {(close) => (
      <View style={styles.body}>
        <View style={styles.bell}>
          <AppIcon name="bell" size={28} color={color.themeBlue} />
        </View>
        <Text style={styles.request}>
          Allow Quillory to send you notifications to stay connected with your customers, prospects and staff.
        </Text>
        <View style={styles.reasons}>
          {reasons.map(({ icon, text }) => (
            <View key={icon} style={styles.reason}>
              <AppIcon name={icon} size={18} color={color.themeBlue} style={styles.icon} />
              <Text style={styles.text}>{text}</Text>
            </View>
          ))}
        </View>
        <BottomFlatButton
          title="Go To Settings"
          onPress={() => {
            openNotificationSettings().catch(fail)
            close()
          }}
        />
      </View>
    )}
  </Sheet>
)

const styles = StyleSheet.create({
  body: { paddingHorizontal: space.xl, paddingTop: space.s, gap: space.l },
  bell: {
    width: 64,
    height: 64,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.themeLightBlue2,
  },
  request: { textAlign: 'center', color: color.gray },
  reasons: { alignSelf: 'center', maxWidth: '100%', gap: space.m, marginVertical: space.s },
  reason: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  icon: { width: 24, textAlign: 'center' },
  text: { flexShrink: 1 },
})
