/*
 * Builds a sheet of account options: an unlock switch, a notification switch, the caller's rows,
 * and a block with support details. Both switches take their value from the store, so the sheet
 * holds no state of its own. The unlock switch writes to the store and to storage here, while the
 * notification switch leaves its work to `switchPush`.
 */
import { StyleSheet, View } from 'react-native'
import { dial } from '@/app/openLink'
import { settings } from '@/app/settings'
import { Storage } from '@/app/storage'
import { IS_AUTH, store, useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { Switch } from '@/app/widgets/Switch'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { switchPush } from '@/calls/push'
import { appVersion, buildNumber } from '@/platform/device'
import type { Id } from '@/services/records'

/**
 * Dispatches first and doesn't wait for the storage write, so the running app has the new value
 * even while the write is pending.
 */
function setBiometricUnlock(isOn: boolean) {
  store.dispatch(IS_AUTH(isOn))
  // The value is stored as text: false becomes 'false', which is truthy, so a reader must compare
  // strings.
  void Storage.setAsyncValues('IS_AUTH', String(isOn))
}

/**
 * `open`, `title` and `onClosed` reach `Options` through the rest object `sheet`, so a prop added
 * here is passed on too unless it is destructured.
 */
type Props = {
  open: boolean
  title: string
  /** The items between the switches and the support number */
  rows: OptionItem[]
  /** Whether the device can unlock the app by fingerprint or face */
  hasSensor: boolean
  asksPermission?: boolean
  onClosed: () => void
}

/** The sheet that the avatar in the header opens */
export function ProfileOption({ rows, hasSensor, asksPermission, ...sheet }: Props) {
  const { user, isAuth, isPush } = useStore('user', 'isAuth', 'isPush')
  const unlock: OptionItem = {
    key: 'AUTH',
    icon: 'fingerprint',
    title: `${strings.FaceID}/${strings.TouchID}`,
    accessory: <Switch value={isAuth} onChange={setBiometricUnlock} label={strings.TouchID} />,
  }
  const push: OptionItem = {
    key: 'NOTIFICATION',
    icon: 'bell',
    title: strings.Notifications,
    accessory: (
      <Switch
        value={isPush}
        onChange={(isOn) => void switchPush(isOn, { asksPermission })}
        label={strings.Notifications}
      />
    ),
  }
  // `unlock` is built in any case but listed only with a sensor. Without one, two `rows` give
  // three items, with notifications first.
  return (
    <Options {...sheet} options={[...(hasSensor ? [unlock] : []), push, ...rows]}>
      <Support accountId={user.userDetail?.clientId} />
    </Options>
  )
}

/** The support's phone number, and the account and version that it asks for */
const Support = ({ accountId }: { accountId?: Id | null }) => (
  <View style={styles.support}>
    <Touchable accessibilityRole="link" onPress={() => void dial(settings.supportPhone)} style={styles.call}>
      <AppIcon name="phone-alt" color={color.blueText} style={styles.callIcon} />
      <Text as="name" style={{ color: color.blueText }}>
        For Support: {settings.supportPhone}
      </Text>
    </Touchable>
    <Text as="preview" style={styles.fact}>
      Account Id: {accountId}
    </Text>
    <Text as="preview" style={styles.fact}>
      App Version: {appVersion} ({buildNumber})
    </Text>
  </View>
)

/**
 * The left margin of `fact` is the icon's width plus its right margin, 26 + `space.l`, which
 * aligns these lines with the phone number. Change both together.
 */
const styles = StyleSheet.create({
  support: {
    marginTop: space.s,
    paddingTop: space.s,
    marginHorizontal: space.xxl,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
  },
  call: { minHeight: 44, flexDirection: 'row', alignItems: 'center' },
  callIcon: { width: 26, marginRight: space.l, textAlign: 'center' },
  fact: { marginLeft: 26 + space.l, color: color.hint },
})
