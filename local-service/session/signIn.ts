import { metricNames } from '../admin/activity'
import { filled, oneOf, optional, text, tokenId } from '../core/fields'
import { endpoint, openEndpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import { beginSession, issueTokens, renewTokens } from '../core/sessions'
import { state, type Client, type User } from '../core/state'

// These defaults must match those of the app in src/app/settings.ts.
const clientId = process.env.OAUTH_CLIENT_ID || 'Drqorxmd Ftzexa Wmi 63644853'
const clientSecret = process.env.OAUTH_CLIENT_SECRET || '0b7e5a52-3c1d-4f86-9a40-6d2f8e917c35'
const basicAuth = `Basic ${Buffer.from(`${clientId}:${clientSecret}`).toString('base64')}`

/** The only one-time code that the service accepts. It doesn't send any. */
export const oneTimeCode = '123456'

export const signInEndpoints = [
  openEndpoint('POST oauth/token', {
    query: {
      grant_type: oneOf('password', 'refresh_token'),
      username: optional(text),
      password: optional(text),
      refresh_token: optional(text),
    },
    answer({ query, context }) {
      if (context.req.header('Authorization') !== basicAuth)
        throw new WrongRequest('The app is unknown: its client id or secret is missing or wrong.', 401)
      if (query.grant_type === 'refresh_token') {
        const renewed = renewTokens(query.refresh_token ?? '')
        return context.json(renewed ?? { error: 'invalid_grant' }, renewed ? 200 : 400)
      }
      const user = userWith(query.username, query.password)
      return context.json(user ? issueTokens(beginSession(user)) : { error: 'invalid_grant' }, user ? 200 : 400)
    },
  }),

  openEndpoint('GET mossgate/loginfailed.json', {
    query: { username: text, password: text },
    answer: ({ query, context }) =>
      context.text(userWith(query.username, query.password) ? '' : 'The user name or the password is wrong.'),
  }),

  endpoint('GET oauth2/validateAccessToken', { whileSigningIn: true, answer: () => ({}) }),

  endpoint('GET mossgate/deviceAuth.json', {
    query: { device_token: filled },
    whileSigningIn: true,
    answer({ query, user, session, context }) {
      const needsCode = user.asksForCode && !user.trustedDevices.has(query.device_token)
      session.isSignedIn = !needsCode && !user.passwordExpired
      return context.json({
        ...(user.passwordExpired && { passwordExpired: true }),
        ...(needsCode && { emailId: user.email, phone: user.phone }),
      })
    },
  }),

  endpoint('POST mossgate/sendAuthenticationCode.json', {
    query: { deviceToken: filled, sendingMedium: oneOf('email', 'phone'), tokenId },
    whileSigningIn: true,
    answer: () => ({ message: 'The code is on its way.' }),
  }),

  endpoint('POST mossgate/verifyAuthenticationCode.json', {
    query: { deviceToken: filled, authenticationCode: text, tokenId },
    whileSigningIn: true,
    answer({ query, user, session }) {
      if (query.authenticationCode.trim() !== oneTimeCode)
        throw new Refusal('This code is not right. Please try again.')
      user.trustedDevices.add(query.deviceToken)
      session.isSignedIn = !user.passwordExpired
      return {}
    },
  }),

  endpoint('GET mossgate/welcome.json', {
    query: { tokenId: optional(tokenId), loginForClient: optional(text) },
    answer({ query, user, session, context }) {
      const accessToken = context.req.header('Authorization')?.split(' ')[1]
      if (user.isSupport && !query.loginForClient)
        return context.json({ tokenId: accessToken, userList: clientList(user) })
      const chosen = query.loginForClient?.split(',') ?? user.clientIds
      if (!chosen.every((id) => user.clientIds.includes(id))) throw new Refusal('This account is not among yours.')
      session.clientIds = chosen
      const clients = chosen.flatMap((id) => state.clients.get(id) ?? [])
      const [client] = clients
      if (!client) throw new Refusal('This account is closed.')
      return { tokenId: accessToken, ...sessionUser(user, client, clients) }
    },
  }),
]

const userWith = (username = '', password = '') => {
  const user = state.users.get(username.trim().toLowerCase())
  return user?.password === password ? user : undefined
}

const clientList = (user: User) =>
  user.clientIds.flatMap((id) => {
    const client = state.clients.get(id)
    return client ? [{ clientId: id, clientName: client.owner, clientCompany: client.company }] : []
  })

const named = (names: string[]) => names.map((name) => ({ name }))

/** The tabs or menu entries that the plan of at least one chosen account includes */
const offered = (names: string[], clients: Client[]) =>
  named(names.filter((name) => clients.some(({ lacks }) => !lacks?.includes(name))))

/** `client` is the first of the chosen `clients`. */
const sessionUser = ({ role, ...user }: User, client: Client, clients: Client[]) => ({
  userDetail: {
    userId: user.userId,
    firstName: user.firstName,
    lastName: user.lastName,
    clientId: client.id,
    customSignature: user.signature,
    customSignatureStatus: user.hasSignatureOn,
  },
  clientStatus: client.status,
  outstandingBalance: client.outstandingBalance,
  isBrandVerified: String(client.isBrandFiled),
  tabList: offered(role.tabs, clients),
  menuList: offered(role.menu, clients).map((entry) =>
    entry.name === 'Billing' ? { ...entry, subMenus: named(['History', 'Credit Usage', 'Fund Usage']) } : entry,
  ),
  isPartner: role.roleName === 'Partner',
  role: { roleId: role.roleId, roleName: role.roleName },
  terminology: {
    office: (clients.length === 1 && client.officeWord) || 'Office',
    metrics: metricNames,
  },
  groupTextLimit: 10,
  mmsInGroupText: client.status !== 'LIMITED',
  hideFunds: client.paysWithCredits ?? false,
  hideContactLists: client.hidesContactLists ?? false,
})
