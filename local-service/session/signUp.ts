import { filled, oneOf, text, whole } from '../core/fields'
import { openEndpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { nextId, state } from '../core/state'
import { oneTimeCode } from './signIn'

const startedSignUps = new Set<number>()

/** Opens a trial account for a new business. No user is signed in yet. */
export const signUpEndpoints = [
  openEndpoint('POST mossgate/signUpNewClientLite.json', {
    query: {
      firstName: filled,
      lastName: filled,
      companyName: filled,
      email: filled,
      utm_source: oneOf('iOS', 'Android'),
      policy: text,
      timezone: text,
    },
    answer({ query }) {
      if ([...state.users.values()].some(({ email }) => email === query.email.toLowerCase()))
        throw new Refusal('There is already an account with this e-mail address.')
      const newClientId = nextId()
      startedSignUps.add(newClientId)
      return { data: { newClientId } }
    },
  }),

  openEndpoint('POST mossgate/saveClientMobileNumber.json', {
    query: { newClientId: whole, mobileNumber: filled },
    answer: ({ query }) => checked(query.newClientId),
  }),

  openEndpoint('POST mossgate/getOneTimePassword.json', {
    query: { phoneNumber: filled },
    answer({ query }) {
      if (query.phoneNumber.replace(/\D/g, '').length < 10) throw new Refusal('This is not a mobile number.')
      return {}
    },
  }),

  openEndpoint('POST mossgate/verifyOneTimePassword.json', {
    query: { phoneNumber: filled, otp: filled },
    answer({ query }) {
      if (query.otp !== oneTimeCode) throw new Refusal('This code is not right. Please try again.')
      return {}
    },
  }),

  openEndpoint('POST mossgate/completeRegistrationForNewLiteClient.json', {
    query: { newClientId: whole },
    answer: ({ query }) => checked(query.newClientId),
  }),
]

function checked(newClientId: number) {
  if (!startedSignUps.has(newClientId)) throw new Refusal('This account is unknown. Please start again.')
  return {}
}
