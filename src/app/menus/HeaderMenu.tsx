import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ask } from '@/app/ask'
import { switchPush } from '@/app/calls/push'
import { leaveSession } from '@/app/calls/runCall'
import { openRoute } from '@/app/navigation/go'
import { dial } from '@/app/openLink'
import { settings } from '@/app/settings'
import { Storage } from '@/app/storage'
import { IS_AUTH, store, useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { joinWords } from '@/app/values'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Avatar } from '@/app/widgets/Avatar'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { Switch } from '@/app/widgets/Switch'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { offersBiometrics } from '@/platform/biometrics'
import { appVersion, buildNumber } from '@/platform/device'
import type { Id } from '@/services/records'
import { getBillingOptions, getManagementOptions, getProfileActions } from './menuBuilder'

const askToLogout = () =>
  ask(strings.AreYouSureYouWantToLogout, [
    { title: strings.Cancel.toUpperCase(), kind: 'cancel' },
    { title: strings.Logout.toUpperCase(), run: () => void leaveSession() },
  ])

function setBiometricUnlock(isOn: boolean) {
  store.dispatch(IS_AUTH(isOn))
  void Storage.setAsyncValues('IS_AUTH', String(isOn))
}

type Props = {
  isShort?: boolean
  /** Its push switch has the system ask for the permission first. */
  asksPermission?: boolean
}

/** The user's initials in the header of every tab, and the menus behind them. A short menu manages only the card. */
export function HeaderMenu({ isShort = false, asksPermission }: Props) {
  const { user, isAuth, isPush, isSupport, selClient } = useStore('user', 'isAuth', 'isPush', 'isSupport', 'selClient')
  const [menu, setMenu] = useState<'profile' | 'management' | 'billing'>()
  const [hasSensor, setHasSensor] = useState(false)
  const name = joinWords(user.userDetail?.firstName, user.userDetail?.lastName)

  const onPressAvatar = async () => {
    setHasSensor(await offersBiometrics().catch(() => false))
    setMenu('profile')
  }

  const billing = getBillingOptions(user)
  const management: OptionItem[] = getManagementOptions(user)
  if (billing.length > 0) {
    management.push({
      key: 'BILLING',
      icon: 'file-invoice-dollar',
      title: strings.Billing,
      run: () => setMenu('billing'),
    })
  }

  const profile: OptionItem[] = isShort ? [] : getProfileActions({ isSupport, selClient })
  profile.unshift({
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
  })
  if (hasSensor) {
    profile.unshift({
      key: 'AUTH',
      icon: 'fingerprint',
      title: `${strings.FaceID}/${strings.TouchID}`,
      accessory: <Switch value={isAuth} onChange={setBiometricUnlock} label={strings.TouchID} />,
    })
  }
  if (management.length > 0 && !isShort) {
    profile.push({
      key: 'MANAGEMENT_OPTIONS',
      icon: 'user-cog',
      title: strings.ManagementOptions,
      run: () => setMenu('management'),
    })
  }
  profile.push(
    { key: 'CHANGE_PASSWORD', icon: 'key', title: strings.ChangePassword, run: () => openRoute('ChangePassword') },
    ...management.filter(({ key }) => isShort && key === 'PAYMENT'),
    { key: 'LOGOUT', icon: 'sign-out-alt', title: strings.Logout, run: askToLogout },
  )

  const close = () => setMenu(undefined)
  return (
    <>
      <Touchable
        accessibilityLabel={strings.Profile}
        onPress={() => void onPressAvatar()}
        style={styles.avatar}
        pressed={{ opacity: 0.7 }}
      >
        <Avatar name={name} />
      </Touchable>
      <Options open={menu === 'profile'} title={name} options={profile} onClosed={close}>
        <Support accountId={user.userDetail?.clientId} />
      </Options>
      <Options open={menu === 'management'} title={strings.ManagementOptions} options={management} onClosed={close} />
      <Options open={menu === 'billing'} title={strings.Billing} options={billing} onClosed={close} />
    </>
  )
}

/** Who helps, and what they will ask for. */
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

const styles = StyleSheet.create({
  avatar: { paddingHorizontal: space.m, height: 44, justifyContent: 'center' },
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
