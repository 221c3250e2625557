import { Platform } from 'react-native'
import { settings } from '@/app/settings'
import { isOn } from '@/app/values'
import { timeZone } from '@/platform/timeZone'
import { sendRequest } from './http'
import type { Flag, Id, Sparse } from './records'
import { get, post, type Reply, showsReplyMessage } from './send'

/** Pass `tokenId` when an expired password is changed during sign-in, before there is a session. */
export const changeNewPassword = ({ tokenId, ...fields }: { tokenId?: string; oldPass: string; newPass: string }) =>
  post('changePassword', fields, {
    ...showsReplyMessage,
    as: tokenId ? { token: tokenId } : 'user',
    onceOnly:
      'The server didn’t confirm this change, but it may have gone through. Check whether your new password works before you change it again.',
  })

export const forgotPassword = (fields: { username: string }) =>
  post('forgotPassword', fields, { ...showsReplyMessage, as: 'nobody' })

/** The server's message on why it refused a password, or '' if it gives none. */
export async function getLoginFailed(fields: { username: string; password: string }) {
  const reason = await sendRequest('GET', 'loginFailed', { fields })
  return typeof reason === 'string' ? reason : ''
}

/** For the one-time codes of an unfinished sign-in. `tokenId` is the token that the server issued for the password. */
type CodeFields = { deviceToken: string; tokenId: string }

export const sendAuthenticationCode = ({ tokenId, ...fields }: CodeFields & { sendingMedium: 'email' | 'phone' }) =>
  post('sendAuthenticationCode', fields, { as: { token: tokenId } })

export const verifyAuthenticationCode = ({ tokenId, ...fields }: CodeFields & { authenticationCode: string }) =>
  post('verifyAuthenticationCode', fields, { as: { token: tokenId } })

type PasswordExpiry = Sparse<{
  data: Sparse<{ passwordExpiryNotification: Flag; passwordExpiryPopup: Flag; passwordExpiryMessage: string }>
}>

/**
 * The message about a password that expires soon, or undefined. A reply with a popup counts as a success whatever its
 * status.
 */
export const getPasswordExpiryNotification = () =>
  get(
    'getPasswordExpiryNotification',
    {},
    {
      tokenIn: 'header',
      succeeded: (reply: PasswordExpiry & Reply) => reply.status === 'success' || isOn(reply.data?.passwordExpiryPopup),
      data: ({ data }) =>
        isOn(data?.passwordExpiryNotification) || isOn(data?.passwordExpiryPopup)
          ? (data?.passwordExpiryMessage ?? '')
          : undefined,
    },
  )

export const syncNotificationSoundForUser = (fields: { soundName: string }) =>
  post('syncNotificationSoundForUser', fields)

const unconfirmedSignUp =
  'The server didn’t confirm this sign-up, but may have opened your account. Check your email before you try again.'

/**
 * This call and the following ones open an account for a new business. Nobody is signed in yet, so they send no token.
 */
export const signUpNewClientLite = (fields: {
  firstName: string
  lastName: string
  companyName: string
  email: string
}) =>
  post<Sparse<{ data: Sparse<{ newClientId: Id }> }>>(
    'signUpNewClientLite',
    {
      ...fields,
      utm_source: Platform.OS === 'ios' ? 'iOS' : 'Android',
      policy: settings.signUpPolicy,
      timezone: timeZone(),
    },
    { as: 'nobody', onceOnly: unconfirmedSignUp },
  )

export const saveClientMobileNumber = (fields: { newClientId: string | number; mobileNumber: string }) =>
  post('saveClientMobileNumber', fields, { as: 'nobody' })

export const getOneTimePassword = (fields: { phoneNumber: string }) =>
  post('getOneTimePassword', fields, { as: 'nobody' })

export const verifyOneTimePassword = (fields: { phoneNumber: string; otp: string }) =>
  post('verifyOneTimePassword', fields, { as: 'nobody' })

export const completeRegistrationForNewLiteClient = (fields: { newClientId: string | number }) =>
  post('completeRegistrationForNewLiteClient', fields, { as: 'nobody', onceOnly: unconfirmedSignUp })
