import { useEffect } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { offerAppUpdate } from '../app/appUpdate'
import { ask } from '../app/ask'
import { submitError } from '../app/crashReport'
import { restart } from '../app/navigation/go'
import { Storage } from '../app/storage'
import { IS_AUTH, store } from '../app/store'
import { strings } from '../app/strings'
import { color } from '../app/theme'
import { ContainerComponent } from '../app/widgets/Frame'
import { unlock } from '../platform/biometrics'
import { hideSplash } from '../platform/splash'
import { loginDetails, logoutUser, supportClients, validateOldToken } from '../services/auth'
import { HttpError } from '../services/http'
import { renewOldToken, SessionExpired } from '../services/tokens'

/** The app asks for a finger or a face once in each run. */
let wasUnlocked = false

const UPDATE_CHECK_DELAY_MS = 2500

/** Decides at the start whether the kept session goes on, and shows the tabs or the sign-in. */
export function Splash() {
  useEffect(() => {
    void resume().finally(hideSplash)
    setTimeout(() => void offerAppUpdate(), UPDATE_CHECK_DELAY_MS)
  }, [])

  return (
    <ContainerComponent plain>
      <View style={styles.middle}>
        <ActivityIndicator size="large" color={color.themeBlue} accessibilityLabel={strings.AppName} />
      </View>
    </ContainerComponent>
  )
}

async function resume() {
  const user = await loginDetails()
  if (!user?.userDetail) return restart('Login')
  const isAuth = (await Storage.getAsyncValues('IS_AUTH')) === 'true'
  store.dispatch(IS_AUTH(isAuth))
  if (isAuth && !wasUnlocked) return unlockAndGoOn(user.tokenId)
  return goOn(user.tokenId)
}

/** Only a device that has no sensor, or nobody enrolled, passes without being recognised. */
async function unlockAndGoOn(tokenId: string): Promise<void> {
  hideSplash()
  const answer = await unlock({
    title: strings.AuthenticationRequired,
    reason: strings.AppName,
    cancel: strings.Cancel,
  }).catch(() => 'failed')
  if (answer === 'failed') {
    ask(strings.AuthenticationFailed, [{ title: strings.Ok, run: () => void unlockAndGoOn(tokenId) }])
    return
  }
  wasUnlocked = true
  await goOn(tokenId)
}

/** An access token that has ended is renewed. Only a server that says no ends the session. */
async function goOn(tokenId: string): Promise<void> {
  try {
    const check = await validateOldToken({ tokenId }).catch((error) => {
      if (error instanceof HttpError && error.status) return { status: false }
      throw error
    })
    if (!check.status) await renewOldToken()
    await supportClients()
    restart('MessagesTab')
  } catch (error) {
    if (error instanceof SessionExpired) {
      await logoutUser()
      restart('Login')
      return
    }
    submitError(error instanceof Error ? error.message : '', error, 'Splash')
    ask(NO_CONNECTION, [{ title: 'Try Again', run: () => void goOn(tokenId) }])
  }
}

const NO_CONNECTION = 'Quillory can’t reach its server. Please check your connection.'

const styles = StyleSheet.create({ middle: { flex: 1, alignItems: 'center', justifyContent: 'center' } })
