import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { offerAppUpdate } from '@/app/appUpdate'
import { ask } from '@/app/ask'
import { submitError } from '@/app/crashReport'
import { restart } from '@/app/navigation/go'
import { Storage } from '@/app/storage'
import { IS_AUTH, store } from '@/app/store'
import { strings } from '@/app/strings'
import { ContainerComponent } from '@/app/widgets/Frame'
import { Spinner } from '@/app/widgets/Spinner'
import { unlock } from '@/platform/biometrics'
import { loadFonts } from '@/platform/fonts'
import { hideSplash } from '@/platform/splash'
import { loginDetails, logoutUser, supportClients, validateOldToken } from '@/services/auth'
import { HttpError } from '@/services/http'
import { Outdated, renewOldToken, SessionExpired } from '@/services/tokens'

/** The app asks for a finger or a face once in each run. */
let wasUnlocked = false

/** A server that takes longer is waited for with something that moves. */
const PICTURE_MS = 1000
const UPDATE_CHECK_DELAY_MS = 2500

/** Decides at the start whether the kept session goes on, and shows the tabs or the sign-in. */
export function Splash() {
  useEffect(() => {
    let isShown = true
    const fonts = loadFonts().catch((error) => submitError('Fonts are missing', error, 'Splash'))
    void resume()
      .catch((error: Error) => {
        // The device can't read what it keeps.
        submitError(error.message, error, 'Splash')
        return 'Login' as const
      })
      .then((route) => fonts.then(() => isShown && restart(route)))
      .finally(hideSplash)
    setTimeout(hideSplash, PICTURE_MS)
    setTimeout(() => void offerAppUpdate(), UPDATE_CHECK_DELAY_MS)
    return () => {
      isShown = false
    }
  }, [])

  return (
    <ContainerComponent plain>
      <View style={styles.middle}>
        <Spinner label={strings.AppName} size="large" />
      </View>
    </ContainerComponent>
  )
}

async function resume() {
  const user = await loginDetails()
  if (!user?.userDetail) return 'Login'
  const isAuth = (await Storage.getAsyncValues('IS_AUTH')) === 'true'
  store.dispatch(IS_AUTH(isAuth))
  if (isAuth && !wasUnlocked) await unlockApp()
  return goOn(user.tokenId)
}

/** Only a device that has no sensor, or nobody enrolled, passes without being recognised. */
async function unlockApp() {
  const texts = { title: strings.AuthenticationRequired, reason: strings.AppName, cancel: strings.Cancel }
  while (!wasUnlocked) {
    const answer = await unlock(texts).catch(() => 'failed')
    wasUnlocked = answer !== 'failed'
    if (!wasUnlocked) await tell(strings.AuthenticationFailed, strings.Ok)
  }
}

/** An access token that has ended is renewed. Only a server that says no ends the session. */
async function goOn(tokenId: string): Promise<'MessagesTab' | 'Login'> {
  try {
    const check = await validateOldToken({ tokenId }).catch((error) => {
      if (error instanceof HttpError && error.status) return { status: false }
      throw error
    })
    if (!check.status) await renewOldToken()
    await supportClients()
    return 'MessagesTab'
  } catch (error) {
    if (error instanceof Outdated) return 'Login'
    if (error instanceof SessionExpired) {
      await logoutUser()
      return 'Login'
    }
    submitError(error instanceof Error ? error.message : '', error, 'Splash')
    const choice = await tell(
      'Quillory can’t reach its server. Please check your connection.',
      'Try Again',
      strings.Login,
    )
    if (choice !== strings.Login) return goOn(tokenId)
    await logoutUser()
    return 'Login'
  }
}

/** Completes with the user's answer. The first one is the main one. */
function tell(message: string, ...titles: string[]) {
  hideSplash()
  return new Promise<string>((resolve) =>
    ask(
      message,
      titles.map((title, place) => ({ title, kind: place > 0 ? 'second' : undefined, run: () => resolve(title) })),
    ),
  )
}

const styles = StyleSheet.create({ middle: { flex: 1, alignItems: 'center', justifyContent: 'center' } })
