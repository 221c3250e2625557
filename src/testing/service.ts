import { settings } from '@/app/settings'
import { authenticateUser, startSession, welcomeUser } from '@/services/auth'
import { withService as withLocalService } from '../../local-service/testClient'

/** Points the app at a local service of the calling test file's own, with fresh sample data for each test. */
export function withService({ env }: { env?: Record<string, string> } = {}) {
  const service = withLocalService({ sendsWrongRequests: false, env })
  beforeAll(() => void (settings.serverUrl = `${service.url}/`))
  return service
}

/** Starts a session without any screen. A support user works for `clientIds`, joined by commas. */
export async function signInAs(username: string, clientIds = '') {
  const signIn = await authenticateUser({ j_username: username, j_password: 'quillory' })
  if (signIn.is !== 'welcomed') throw new Error(`${username} isn’t let in: ${signIn.is}`)
  const { authData, tokenData } = signIn
  const welcome = clientIds
    ? await welcomeUser({ tokenId: tokenData.access_token, loginForClient: clientIds })
    : undefined
  await startSession(welcome?.status ? welcome.data : authData, tokenData, authData.userList ?? [], clientIds)
}
