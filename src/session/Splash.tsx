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

/** Whether the user has unlocked the app. The app asks for a fingerprint or face only once per run. */
let wasUnlocked = false

/** After this time the splash image is replaced by a spinner, even if the server hasn't answered yet. */
const SPLASH_MS = 1000
const UPDATE_CHECK_DELAY_MS = 2500

/** The first screen. Resumes the stored session if possible, and then opens the main tabs or the sign-in. */
export function Splash() {
  useEffect(() => {
    let isShown = true
    const fonts = loadFonts().catch((error) => submitError('Fonts are missing', error, 'Splash'))
    void resume()
      .catch((error: Error) => {
        // The device's storage can't be read.
        submitError(error.message, error, 'Splash')
        return 'Login' as const
      })
      .then((route) => fonts.then(() => isShown && restart(route)))
      .finally(hideSplash)
    setTimeout(hideSplash, SPLASH_MS)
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
  return resumeSession(user.tokenId)
}

/**
 * Asks for a fingerprint or face until the user is recognised. Only a device without a sensor, or without any enrolled
 * fingerprint or face, is let through.
 */
async function unlockApp() {
  const texts = { title: strings.AuthenticationRequired, reason: strings.AppName, cancel: strings.Cancel }
  while (!wasUnlocked) {
    const answer = await unlock(texts).catch(() => 'failed')
    wasUnlocked = answer !== 'failed'
    if (!wasUnlocked) await askUser(strings.AuthenticationFailed, strings.Ok)
  }
}

/**
 * Checks the access token, and renews it if it has expired. The session ends only if the server refuses the renewal.
 */
async function resumeSession(tokenId: string): Promise<'MessagesTab' | 'Login'> {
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
    const choice = await askUser(
      'Quillory can’t reach its server. Please check your connection.',
      strings.TryAgain,
      strings.Login,
    )
    if (choice !== strings.Login) return resumeSession(tokenId)
    await logoutUser()
    return 'Login'
  }
}

/** Shows a dialog and resolves to the title of the chosen button. The first title is the main button. */
function askUser(message: string, ...titles: string[]) {
  hideSplash()
  return new Promise<string>((resolve) =>
    ask(
      message,
      titles.map((title, place) => ({ title, kind: place > 0 ? 'second' : undefined, run: () => resolve(title) })),
    ),
  )
}

const styles = StyleSheet.create({ middle: { flex: 1, alignItems: 'center', justifyContent: 'center' } })
