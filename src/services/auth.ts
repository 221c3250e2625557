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
import { endSession, grant, leaveClients, watchSession } from './tokens'

export type Credentials = { j_username: string; j_password: string }

/** What came of a password: in, or what is still asked for. */
export type SignIn =
  | { is: 'welcomed'; authData: SessionUser; tokenData: TokenData }
  | { is: 'codeNeeded' | 'passwordExpired'; mfaData: MfaData; tokenData: TokenData }
  | { is: 'refused'; message: string }

const TRUST_DAYS = 30

/**
 * The token by which the server knows this installation. A trusted one serves again, so that no code is asked for;
 * any other sign-in makes a new one.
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

/** Has a code sent for this device. `tokenId` is the token of the password. */
export const sendDeviceCode = async (tokenId: string, sendingMedium: Medium) =>
  sendAuthenticationCode({ deviceToken: await knownDevice(), sendingMedium, tokenId })

/** Checks the code, and keeps whether this device is asked for one again. */
export async function confirmDevice(tokenId: string, authenticationCode: string, isTrusted: boolean) {
  const result = await verifyAuthenticationCode({ deviceToken: await knownDevice(), authenticationCode, tokenId })
  if (result.status) {
    await Storage.setAsyncValues('IS_TRUST', String(isTrusted))
    await Storage.setAsyncValues('IS_TRUST_DATE', storedToday())
  }
  return result
}

/** Password, device check, welcome: each step with what the one before it gave. */
export async function authenticateUser({ j_username, j_password }: Credentials): Promise<SignIn> {
  const device_token = await deviceToken()
  let tokens
  try {
    tokens = await grant({ grant_type: 'password', username: j_username, password: j_password })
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

/** The user's record, after a code or for the client that a support user picked. */
export const welcomeUser = ({ tokenId, ...fields }: { tokenId: string; loginForClient?: string }) =>
  get<SessionUser, SessionUser>('welcome', fields, {
    as: { token: tokenId },
    succeeded: (reply) => Boolean(reply.tokenId),
    data: (reply) => reply,
    message: () => strings.LoginSuccessfully,
  })

/** Puts the user that the device keeps into the store. Nothing when it keeps none. */
export async function loginDetails(): Promise<SessionUser | undefined> {
  const user = await readJson<SessionUser>('USER_DATA')
  if (!user?.tokenId) return undefined
  store.dispatch(LOGIN_USER(user))
  return user
}

/** Puts the kept choice of clients into the store, which makes the user a support user. */
export async function supportClients() {
  const client = await readJson<SupportClient[]>('SUPPORT_CLIENTS')
  if (!client?.length) return
  const selClient = (await Storage.getAsyncValues('SELECT_CLIENTS')) ?? ''
  store.dispatch(SUPPORT_CLIENTS({ client, selClient }))
}

/** Keeps a new session on the device and starts it. */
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
  await writeJson('USER_DATA', { ...user, tokenId: tokenData.access_token })
  if (clients.length > 0) {
    await writeJson('SUPPORT_CLIENTS', clients)
    await Storage.setAsyncValues('SELECT_CLIENTS', selClient)
  }
  await loginDetails()
  await supportClients()
}

/** The user's record for other clients, within a session. */
export const clientWelcomeUser = (fields: { loginForClient: string }) =>
  get<SessionUser, SessionUser>('welcome', fields, { tokenIn: 'header', succeeded: (reply) => Boolean(reply.tokenId) })

/**
 * Has a support user work for other clients. The choice is kept only together with the record that the server gives
 * for it: until then, and after any failure, the old one holds.
 */
export async function supportClientSelection(clientIds: string): Promise<ServiceResult> {
  const assertCurrent = watchSession()
  const offices = await getAllOffice({ clientIds })
  if (!offices.status) return offices
  const welcome = await clientWelcomeUser({ loginForClient: clientIds })
  if (!welcome.status) return welcome

  // The access token may be renewed at any moment: the record takes the one that is there.
  const keepUser = (record: Partial<SessionUser>) =>
    changeJson<Partial<SessionUser>>('USER_DATA', (kept) => ({ ...record, tokenId: kept?.tokenId }))
  const before = store.getState().user.user
  await keepUser(welcome.data)
  await Storage.setAsyncValues('SELECT_CLIENTS', clientIds).catch(async (error: unknown) => {
    await keepUser(before)
    throw error
  })
  assertCurrent()
  leaveClients()
  store.dispatch(clientsSwitched({ user: welcome.data, selClient: clientIds }))
  return welcome
}

/** The session's record follows a signature that the user has saved. */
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

/** Whether the server still takes the access token. */
export const validateOldToken = ({ tokenId }: { tokenId: string }) =>
  get('validateToken', {}, { as: { token: tokenId }, tokenIn: 'header' })

/** Ends the session on this device. Open questions, and answers that are still on their way, are dropped. */
export async function logoutUser() {
  unsubscribeLeavingUser().catch((error) => log('Unsubscribe Notification', error))
  forgetFiles().catch((error) => log('Forget Files', error))
  const removing = Storage.removeLogoutValues()
  endSession()
  questions.set([])
  store.dispatch(RESET_STORE())
  await removing
}
