import { useState } from 'react'
import { ask } from '@/app/ask'
import { restart, useGo } from '@/app/navigation/go'
import { Storage, writeJson } from '@/app/storage'
import { strings } from '@/app/strings'
import { showProblem, showToast } from '@/app/toast'
import { busy, fail, withBusyOverlay } from '@/calls/runCall'
import { authenticateUser, startSession, welcomeUser, type Credentials } from '@/services/auth'
import type { MfaData, SessionUser, SupportClient, TokenData } from '@/services/records'
import { nextOf, type CompletedStep } from './signIn'

export type SignInForm = { username: string; password: string; isRemembered: boolean }

/** The current step of the sign-in. */
type Step =
  | { is: 'form' }
  | { is: 'confirmCode'; tokenData: TokenData; mfaData: MfaData }
  | { is: 'pickClient'; tokenData: TokenData; clients: SupportClient[] }
  | { is: 'fileBrand'; tokenData: TokenData }

type ClientPick = { clients: SupportClient[]; client: SupportClient }

/** The sign-in, from the password to the main tabs, with all steps in between. */
export function useSignIn({ username, password, isRemembered }: SignInForm) {
  const { open } = useGo()
  const [step, setStep] = useState<Step>({ is: 'form' })
  const credentials: Credentials = { j_username: username.trim(), j_password: password.trim() }

  async function authenticate(completedStep: CompletedStep) {
    if (!credentials.j_username) return showProblem(strings.PleaseEnterUsername)
    if (!credentials.j_password) return showProblem(strings.PleaseEnterPassword)

    const signIn = await authenticateUser(credentials)
    switch (signIn.is) {
      case 'refused':
        return showProblem(signIn.message)
      case 'passwordExpired':
        return ask(
          'For the protection of your account, please update your password.',
          [
            { title: 'Close', kind: 'cancel' },
            {
              title: strings.UpdatePassword,
              run: () =>
                open('ChangePassword', { from: 'LOGIN', basicData: signIn.tokenData, mfaData: signIn.mfaData }),
            },
          ],
          'Password Expired',
        )
      case 'codeNeeded':
        return setStep({ is: 'confirmCode', tokenData: signIn.tokenData, mfaData: signIn.mfaData })
      case 'welcomed':
        return continueWith(signIn.authData, signIn.tokenData, completedStep)
    }
  }

  /** Loads the user's record after a code was confirmed or a client was picked. */
  async function welcome(tokenData: TokenData, pick?: ClientPick) {
    const result = await welcomeUser({
      tokenId: tokenData.access_token,
      loginForClient: pick && String(pick.client.clientId),
    })
    if (!result.status) return showProblem(strings.LoginFailed)
    await continueWith(result.data, tokenData, pick ? 'clientPick' : 'code', pick)
  }

  async function continueWith(
    user: SessionUser,
    tokenData: TokenData,
    completedStep: CompletedStep,
    pick?: ClientPick,
  ) {
    const enter = async () => {
      await startSession(user, tokenData, pick?.clients ?? [], String(pick?.client.clientId ?? ''))
      await (isRemembered ? writeJson('REMEMBER_ME', credentials) : Storage.removeAsyncValues('REMEMBER_ME'))
      showToast(strings.LoginSuccessfully)
      restart('MessagesTab')
    }
    const next = nextOf(user, completedStep)
    switch (next.is) {
      case 'enter':
        return enter()
      case 'pickClient':
        return setStep({ is: 'pickClient', tokenData, clients: next.clients })
      case 'fileBrand':
        return setStep({ is: 'fileBrand', tokenData })
      case 'pay':
        return ask(next.message, [
          { title: strings.Ok, kind: next.canWait ? 'cancel' : undefined },
          ...(next.canWait ? [{ title: strings.SkipForNow, run: () => void runCovered(enter) }] : []),
        ])
      case 'refuse':
        return showProblem(strings.LoginFailed)
    }
  }

  return {
    step,
    logIn: () => void runCovered(() => authenticate('password')),
    backToForm: () => setStep({ is: 'form' }),
    onCodeConfirmed(tokenData: TokenData) {
      setStep({ is: 'form' })
      void runCovered(() => welcome(tokenData))
    },
    onClientPicked: (tokenData: TokenData, pick: ClientPick) => void runCovered(() => welcome(tokenData, pick)),
    onBrandSettled() {
      setStep({ is: 'form' })
      void runCovered(() => authenticate('brandSettled'))
    },
  }
}

/**
 * Runs a step while the screen is covered, and shows its errors. Ignored if a step is running already, for example
 * after a double tap.
 */
async function runCovered(run: () => Promise<unknown>) {
  if (busy.get() > 0) return
  await withBusyOverlay(run()).catch((error) => fail(error, 'signIn'))
}
