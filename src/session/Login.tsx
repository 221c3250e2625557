import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View, type TextInput } from 'react-native'
import { ask } from '@/app/ask'
import { tree, useGo } from '@/app/navigation/go'
import { openLink } from '@/app/openLink'
import { settings } from '@/app/settings'
import { readJson, Storage } from '@/app/storage'
import { strings } from '@/app/strings'
import { color, fontFamily, space } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { BottomFlatButton, CheckBox, ImageTextButton } from '@/app/widgets/Buttons'
import { ClientLogin } from '@/app/widgets/ClientLogin'
import { Textfield } from '@/app/widgets/Fields'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { fail } from '@/calls/runCall'
import { useScreenPrivacy } from '@/platform/screenPrivacy'
import type { Credentials } from '@/services/auth'
import { BrandFlow } from './brand/BrandFlow'
import { useSignIn, type SignInForm } from './useSignIn'
import { Verification } from './Verification'
import { WelcomePage, WelcomeTitle } from './WelcomePage'

type LoginForm = SignInForm & {
  /** The password comes from the device's storage. It can be used to sign in, but the app never shows it. */
  hasStoredPassword?: boolean
}

export function Login() {
  const { open } = useGo()
  const [form, setForm] = useState<LoginForm>({ username: '', password: '', isRemembered: false })
  const { step, ...signIn } = useSignIn(form)
  const passwordField = useRef<TextInput>(null)
  const [refused, setRefused] = useState<'username' | 'password'>()
  const set = (change: Partial<LoginForm>) => {
    setForm((old) => ({ ...old, ...change }))
    setRefused(undefined)
  }
  const onPressLogin = () => {
    setRefused((['username', 'password'] as const).find((field) => !form[field].trim()))
    signIn.logIn()
  }
  const onChangeRemember = (isRemembered: boolean) => {
    if (isRemembered) return set({ isRemembered })
    set({ isRemembered, hasStoredPassword: false, password: form.hasStoredPassword ? '' : form.password })
    Storage.removeAsyncValues('REMEMBER_ME').catch((error) => fail(error, 'noSession'))
  }
  useScreenPrivacy()

  useEffect(() => {
    void readJson<Credentials>('REMEMBER_ME').then((kept) => {
      if (!kept) return
      const remembered = {
        username: kept.j_username,
        password: kept.j_password,
        isRemembered: true,
        hasStoredPassword: true,
      }
      setForm((typed) => (typed.username || typed.password ? typed : remembered))
    })
  }, [])

  return (
    <WelcomePage
      title={
        <>
          {strings.SignIn} <WelcomeTitle style={{ color: color.hint }}>{strings.To}</WelcomeTitle>{' '}
          <WelcomeTitle style={{ fontFamily: fontFamily.RobotoBold }}>{strings.AppName}</WelcomeTitle>
        </>
      }
    >
      <Textfield
        kind="username"
        leftIcon="user-alt"
        placeholder={strings.Username}
        value={form.username}
        isRefused={refused === 'username'}
        onChange={(username) => set({ username })}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <Textfield
        ref={passwordField}
        kind="password"
        leftIcon="lock"
        placeholder={strings.Password}
        value={form.password}
        isRefused={refused === 'password'}
        isRemembered={form.hasStoredPassword}
        onChange={(password) => set({ password, hasStoredPassword: false })}
        returnKeyType="go"
        onSubmitEditing={onPressLogin}
      />
      <View style={styles.row}>
        <CheckBox label={strings.RememberMe} checked={form.isRemembered} onChange={onChangeRemember} />
        <ImageTextButton title={strings.ForgotPassword} onPress={() => open('ForgotPassword')} />
      </View>
      <BottomFlatButton round title={strings.Login} onPress={onPressLogin} />
      {tree.root.includes('Signup') && (
        <ImageTextButton
          title={strings.CreateYourQuilloryAccount}
          onPress={() => open('Signup')}
          style={styles.signUp}
        />
      )}
      <Touchable
        role="link"
        onPress={() => void openLink(settings.privacyPolicyUrl)}
        style={styles.terms}
        pressed={{ opacity: 0.5 }}
      >
        <Text as="preview" style={{ color: color.hint }}>
          By signing up, you agree our
        </Text>
        <Text as="preview" style={styles.link}>
          Terms & Privacy Policy
        </Text>
      </Touchable>

      {step.is === 'confirmCode' && (
        <Verification
          {...step}
          onConfirmed={() => signIn.onCodeConfirmed(step.tokenData)}
          onClose={signIn.backToForm}
        />
      )}
      {step.is === 'pickClient' && (
        <ClientLogin
          title={strings.ClientSupportLogin}
          clients={step.clients}
          onPressSubmit={(client) => signIn.onClientPicked(step.tokenData, { client, clients: step.clients })}
          onPressClose={signIn.backToForm}
        />
      )}
      <BrandFlow
        key={form.username}
        isOpen={step.is === 'fileBrand'}
        tokenId={step.is === 'fileBrand' ? step.tokenData.access_token : undefined}
        showMessage={showProblem}
        onClose={signIn.backToForm}
        onSkip={() => askAboutPenalties(signIn.onBrandSettled, signIn.backToForm)}
        onDone={signIn.onBrandSettled}
      />
    </WelcomePage>
  )
}

const askAboutPenalties = (signIn: () => void, stay: () => void) =>
  ask(
    'Your Telecom 10DLC Certification is incomplete. Phone carriers may block your messages and/or apply penalties. You may incur these charges if you continue.',
    [
      { title: strings.Complete10DLCCertificationNow },
      { title: strings.AgreeToPayPenalties, kind: 'second', run: signIn },
      { title: strings.Cancel, kind: 'cancel', run: stay },
    ],
  )

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', alignItems: 'center' },
  signUp: { alignSelf: 'center' },
  terms: { minHeight: 44, alignSelf: 'center', alignItems: 'center', marginTop: space.l },
  link: { color: color.blueText, textDecorationLine: 'underline' },
})
