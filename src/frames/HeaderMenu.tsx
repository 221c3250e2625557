import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { ask } from '@/app/ask'
import { openRoute } from '@/app/navigation/go'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { fullName } from '@/app/values'
import { Avatar } from '@/app/widgets/Avatar'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { Touchable } from '@/app/widgets/Touchable'
import { leaveSession } from '@/calls/runCall'
import { offersBiometrics } from '@/platform/biometrics'
import { getBillingOptions, getManagementOptions, getProfileActions } from './menuBuilder'
import { ProfileOption } from './ProfileOption'

const askToLogout = () =>
  ask(strings.AreYouSureYouWantToLogout, [
    { title: strings.Cancel.toUpperCase(), kind: 'cancel' },
    { title: strings.Logout.toUpperCase(), run: () => void leaveSession() },
  ])

type Props = {
  isShort?: boolean
  /** Whether the push switch asks for the system's permission before it subscribes */
  asksPermission?: boolean
}

/**
 * The avatar in the header of every tab, which opens the user's menus. With `isShort`, these are reduced to the
 * switches, the password, the payment card and the sign-out.
 */
export function HeaderMenu({ isShort = false, asksPermission }: Props) {
  const { user, isSupport, selClient } = useStore('user', 'isSupport', 'selClient')
  const [menu, setMenu] = useState<'profile' | 'management' | 'billing'>()
  const [hasSensor, setHasSensor] = useState(false)
  const name = fullName(user.userDetail)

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
      <ProfileOption
        open={menu === 'profile'}
        title={name}
        rows={profile}
        hasSensor={hasSensor}
        asksPermission={asksPermission}
        onClosed={close}
      />
      <Options open={menu === 'management'} title={strings.ManagementOptions} options={management} onClosed={close} />
      <Options open={menu === 'billing'} title={strings.Billing} options={billing} onClosed={close} />
    </>
  )
}

const styles = StyleSheet.create({
  avatar: { paddingHorizontal: space.m, height: 44, justifyContent: 'center' },
})
