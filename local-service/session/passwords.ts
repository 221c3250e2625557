import { filled, text, tokenId } from '../core/fields'
import { endpoint, openEndpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { state } from '../core/state'

const rules = [/.{8}/, /[a-z]/, /[A-Z]/, /\d/, /[^\w\s]|_/]

export const isStrong = (password: string) => rules.every((rule) => rule.test(password))

export const passwordEndpoints = [
  endpoint('POST mossgate/changePassword.json', {
    query: { tokenId, oldPass: text, newPass: text },
    whileSigningIn: true,
    answer({ query, user }) {
      if (query.oldPass !== user.password) throw new Refusal('Your current password is not right.')
      if (!isStrong(query.newPass)) throw new Refusal('Your new password must follow the rules shown.')
      user.password = query.newPass
      user.passwordExpired = false
      return { message: 'Your password was changed.' }
    },
  }),

  openEndpoint('POST mossgate/requestResetPassword.json', {
    query: { username: filled },
    answer({ query }) {
      const user = state.users.get(query.username.trim().toLowerCase())
      if (!user) throw new Refusal('This user name is unknown.')
      return { message: `We have sent instructions to ${user.email}.` }
    },
  }),

  endpoint('GET mossgate/getPasswordExpiryNotification.json', {
    answer: () => ({
      data: { passwordExpiryNotification: false, passwordExpiryPopup: false, passwordExpiryMessage: '' },
    }),
  }),
]
