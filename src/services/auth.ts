import dayjs from 'dayjs'
import { Platform } from 'react-native'
import { questions } from '@/app/ask'
import { DAY, dayDifference, storedToday } from '@/app/dateUtils'
import { log } from '@/app/log'
import { changeJson, readJson, Storage, writeJson } from '@/app/storage'
import { clientsSwitched, LOGIN_USER, RESET_STORE, SET_SIGNATURE, store, SUPPORT_CLIENTS } from '@/app/store'
import { strings } from '@/app/strings'
import { uniqueId } from '@/platform/device'
import { forgetFiles } from '@/platform/files'
import { getLoginFailed, sendAuthenticationCode, verifyAuthenticationCode } from './account'
import { HttpError, sendRequest } from './http'
import { getAllOffice } from './offices'
import { unsubscribeLeavingUser } from './push'
import type { MfaData, SessionUser, SupportClient, TokenData } from './records'
import { get, type ServiceResult } from './send'
import { dropClientRequests, endSession, requestTokens, watchSession } from './tokens'

export type Credentials = { j_username: string; j_password: string }

/** The outcome of a sign-in attempt: signed in, a further step is needed, or refused. */
export type SignIn =
  | { is: 'welcomed'; authData: SessionUser; tokenData: TokenData }
  | { is: 'codeNeeded' | 'passwordExpired'; mfaData: MfaData; tokenData: TokenData }
  | { is: 'refused'; message: string }

const TRUST_DAYS = 30

/**
 * Returns the token by which the server recognizes this installation. If the user has trusted this device in the last
 * 30 days, the stored token is used, so that no code is needed. Otherwise a new one is created.
 */
async function deviceToken() {
  const [isTrusted, since, kept] = await Promise.all([
    Storage.getAsyncValues('IS_TRUST'),
    Storage.getAsyncValues('IS_TRUST_DATE'),
    Storage.getAsyncValues('MFA_DEVICE_TOKEN'),
  ])
  const isRecent = !since || (dayjs(since, DAY, true).isValid() && dayDifference(since, storedToday()) <= TRUST_DAYS)
  if (isTrusted === 'true' && kept && isRecent) return kept
  const fresh = `${Platform.OS === 'ios' ? 'ios' : 'android'}-${await uniqueId()}-${Date.now()}`
  await Storage.setAsyncValues('MFA_DEVICE_TOKEN', fresh)
  return fresh
}

export type Medium = 'email' | 'phone'

const knownDevice = async () => (await Storage.getAsyncValues('MFA_DEVICE_TOKEN')) ?? ''

/** Requests a one-time code for this device. `tokenId` is the token that the server issued for the password. */
export const sendDeviceCode = async (tokenId: string, sendingMedium: Medium) =>
  sendAuthenticationCode({ deviceToken: await knownDevice(), sendingMedium, tokenId })

/** Verifies the code, and stores whether the user trusts this device, so that later sign-ins need no code. */
export async function confirmDevice(tokenId: string, authenticationCode: string, isTrusted: boolean) {
  const result = await verifyAuthenticationCode({ deviceToken: await knownDevice(), authenticationCode, tokenId })
  if (result.status) {
    await Storage.setAsyncValues('IS_TRUST', String(isTrusted))
    await Storage.setAsyncValues('IS_TRUST_DATE', storedToday())
  }
  return result
}

/** Signs in with a password: requests the tokens, checks the device, then loads the user's record. */
export async function authenticateUser({ j_username, j_password }: Credentials): Promise<SignIn> {
  const device_token = await deviceToken()
  let tokens
  try {
    tokens = await requestTokens({ grant_type: 'password', username: j_username, password: j_password })
  } catch (error) {
    if (!(error instanceof HttpError) || error.status !== 400) throw error
    const reason = await getLoginFailed({ username: j_username, password: j_password })
    return { is: 'refused', message: reason || strings.LoginFailed }
  }
  if (!tokens?.access_token) return { is: 'refused', message: strings.LoginFailed }
  const tokenData = tokens as TokenData

  const authorization = `Bearer ${tokenData.access_token}`
  const mfaData = ((await sendRequest('GET', 'deviceAuth', { fields: { device_token }, authorization })) ??
    {}) as MfaData
  if (mfaData.passwordExpired) return { is: 'passwordExpired', mfaData, tokenData }
  if (mfaData.emailId || mfaData.phone) return { is: 'codeNeeded', mfaData, tokenData }

  const authData = (await sendRequest('GET', 'welcome', { authorization })) as SessionUser | undefined
  return authData?.tokenId ? { is: 'welcomed', authData, tokenData } : { is: 'refused', message: strings.LoginFailed }
}

/** Loads the user's record after a one-time code, or for the client that a support user has picked. */
export const welcomeUser = ({ tokenId, ...fields }: { tokenId: string; loginForClient?: string }) =>
  get<SessionUser, SessionUser>('welcome', fields, {
    as: { token: tokenId },
    succeeded: (reply) => Boolean(reply.tokenId),
    data: (reply) => reply,
    message: () => strings.LoginSuccessfully,
  })

/** Loads the stored user into the store. Resolves to undefined if there is none. */
export async function loginDetails(): Promise<SessionUser | undefined> {
  const user = await readJson<SessionUser>('USER_DATA')
  if (!user?.tokenId) return undefined
  store.dispatch(LOGIN_USER(user))
  return user
}

/** Loads the stored selection of clients into the store, which marks the user as a support user. */
export async function supportClients() {
  const client = await readJson<SupportClient[]>('SUPPORT_CLIENTS')
  if (!client?.length) return
  const selClient = (await Storage.getAsyncValues('SELECT_CLIENTS')) ?? ''
  store.dispatch(SUPPORT_CLIENTS({ client, selClient }))
}

/** Starts a new session and stores it on the device. */
export async function startSession(
  user: SessionUser,
  tokenData: TokenData,
  clients: SupportClient[],
  selClient: string,
) {
  endSession()
  store.dispatch(RESET_STORE())
  await Storage.beginSession()
  await writeJson('USER_TOKEN', tokenData)
  if (clients.length > 0) {
    await writeJson('SUPPORT_CLIENTS', clients)
    await Storage.setAsyncValues('SELECT_CLIENTS', selClient)
  }
  // The user comes last: if the app is ended before, it starts with the sign-in, and not without the clients.
  await writeJson('USER_DATA', { ...user, tokenId: tokenData.access_token })
  await loginDetails()
  await supportClients()
}

/** Loads the user's record for other clients during a session. */
export const clientWelcomeUser = (fields: { loginForClient: string }) =>
  get<SessionUser, SessionUser>('welcome', fields, { tokenIn: 'header', succeeded: (reply) => Boolean(reply.tokenId) })

/**
 * Switches a support user to other clients. The selection is stored only together with the user record that the server
 * returns for it. If anything fails, the old selection stays.
 */
export async function supportClientSelection(clientIds: string): Promise<ServiceResult> {
  const assertCurrent = watchSession()
  const offices = await getAllOffice({ clientIds })
  if (!offices.status) return offices
  const welcome = await clientWelcomeUser({ loginForClient: clientIds })
  if (!welcome.status) return welcome

  // The access token may have been renewed meanwhile, so the new record keeps the stored token.
  const keepUser = (record: Partial<SessionUser>) =>
    changeJson<Partial<SessionUser>>('USER_DATA', (kept) => ({ ...record, tokenId: kept?.tokenId }))
  const before = store.getState().user.user
  await keepUser(welcome.data)
  await Storage.setAsyncValues('SELECT_CLIENTS', clientIds).catch(async (error: unknown) => {
    await keepUser(before)
    throw error
  })
  assertCurrent()
  dropClientRequests()
  store.dispatch(clientsSwitched({ user: welcome.data, selClient: clientIds }))
  return welcome
}

/** Updates the user's record, on the device and in the store, after the user has saved a signature. */
export async function updateSignatureDetails({ signature, isSignature }: { signature: string; isSignature: boolean }) {
  const signed = (user: Partial<SessionUser>) => ({
    ...user,
    userDetail: user.userDetail && {
      ...user.userDetail,
      customSignature: signature,
      customSignatureStatus: isSignature,
    },
  })
  await changeJson<Partial<SessionUser>>('USER_DATA', (kept) => signed(kept ?? {}))
  const { user } = store.getState().user
  if (user.tokenId) store.dispatch(SET_SIGNATURE({ ...signed(user), tokenId: user.tokenId }))
}

/** Asks the server whether the access token is still valid. */
export const validateOldToken = ({ tokenId }: { tokenId: string }) =>
  get('validateToken', {}, { as: { token: tokenId }, tokenIn: 'header' })

/** Ends the session on this device. Closes open dialogs, and drops replies to requests that are still running. */
export async function logoutUser() {
  unsubscribeLeavingUser().catch((error) => log('Unsubscribe Notification', error))
  forgetFiles().catch((error) => log('Forget Files', error))
  const removing = Storage.removeLogoutValues()
  endSession()
  questions.set([])
  store.dispatch(RESET_STORE())
  await removing
}
