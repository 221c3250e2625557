import { useEffect, useState } from 'react'
import { Linking, StyleSheet, View } from 'react-native'
import { busy, fail } from '../app/calls'
import { restart, useGo } from '../app/navigation/go'
import { settings } from '../app/settings'
import { readJson, Storage, writeJson } from '../app/storage'
import { strings } from '../app/strings'
import { color, fontFamily, fontSize, space } from '../app/theme'
import { showProblem, showToast } from '../app/toast'
import { BottomFlatButton, CheckBox, ImageTextButton } from '../app/widgets/Buttons'
import { Textfield } from '../app/widgets/Fields'
import { Text } from '../app/widgets/Text'
import { useScreenPrivacy } from '../platform/screenPrivacy'
import { authenticateUser, startSession, type Credentials } from '../services/auth'
import { WelcomePage } from './WelcomePage'

export function Login() {
  const { open } = useGo()
  const [username, setUsername] = useState('')
  const [password, setPassword] = useState('')
  const [isRemember, setRemember] = useState(false)
  useScreenPrivacy()

  useEffect(() => {
    void readJson<Credentials>('REMEMBER_ME').then((remembered) => {
      if (!remembered) return
      setUsername(remembered.j_username)
      setPassword(remembered.j_password)
      setRemember(true)
    })
  }, [])

  const onPressLogin = async () => {
    const credentials = { j_username: username.trim(), j_password: password.trim() }
    if (!credentials.j_username) return showProblem(strings.PleaseEnterUsername)
    if (!credentials.j_password) return showProblem(strings.PleaseEnterPassword)
    busy.set(busy.get() + 1)
    try {
      const signIn = await authenticateUser(credentials)
      if (signIn.is !== 'welcomed') return showProblem(strings.LoginFailed)
      await startSession(signIn.authData, signIn.tokenData, [], '')
      await (isRemember ? writeJson('REMEMBER_ME', credentials) : Storage.removeAsyncValues('REMEMBER_ME'))
      showToast(strings.LoginSuccessfully)
      restart('MessagesTab')
    } catch (error) {
      fail(error, 'signIn')
    } finally {
      busy.set(busy.get() - 1)
    }
  }

  return (
    <WelcomePage
      title={
        <Text style={styles.title}>
          {strings.SignIn} <Text style={[styles.title, { color: color.hint }]}>{strings.To}</Text>{' '}
          <Text style={[styles.title, { fontFamily: fontFamily.RobotoBold }]}>{strings.AppName}</Text>
        </Text>
      }
    >
      <Textfield kind="username" leftIcon="user-alt" placeholder={strings.Username} value={username} onChange={setUsername} />
      <Textfield
        kind="password"
        leftIcon="lock"
        placeholder={strings.Password}
        value={password}
        onChange={setPassword}
        onSubmitEditing={() => void onPressLogin()}
      />
      <View style={styles.row}>
        <CheckBox label={strings.RememberMe} checked={isRemember} onChange={setRemember} />
        <ImageTextButton title={strings.ForgotPassword} onPress={() => open('ForgotPassword')} />
      </View>
      <BottomFlatButton round title={strings.Login} onPress={() => void onPressLogin()} />
      <Text as="preview" style={styles.terms}>
        By signing up, you agree our{'\n'}
        <Text as="preview" role="link" style={styles.link} onPress={() => void Linking.openURL(settings.privacyPolicyUrl)}>
          Terms & Privacy Policy
        </Text>
      </Text>
    </WelcomePage>
  )
}

const styles = StyleSheet.create({
  title: { fontSize: fontSize.large, lineHeight: fontSize.large * 1.35 },
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  terms: { textAlign: 'center', color: color.hint, marginTop: space.l },
  link: { color: color.blueText, textDecorationLine: 'underline' },
})
