import { settings } from '@/app/settings'
import { authenticateUser, startSession, welcomeUser } from '@/services/auth'
import { withService as withLocalService } from '../../local-service/testClient'

/** Starts a local service for the calling test file and connects the app to it. Each test gets fresh sample data. */
export function withService({ env }: { env?: Record<string, string> } = {}) {
  const service = withLocalService({ sendsWrongRequests: false, env })
  beforeAll(() => void (settings.serverUrl = `${service.url}/`))
  return service
}

/** Signs in without rendering a screen. `clientIds`, joined by commas, are the clients that a support user selects. */
export async function signInAs(username: string, clientIds = '') {
  const signIn = await authenticateUser({ j_username: username, j_password: 'quillory' })
  if (signIn.is !== 'welcomed') throw new Error(`${username} isn’t let in: ${signIn.is}`)
  const { authData, tokenData } = signIn
  const welcome = clientIds
    ? await welcomeUser({ tokenId: tokenData.access_token, loginForClient: clientIds })
    : undefined
  await startSession(welcome?.status ? welcome.data : authData, tokenData, authData.userList ?? [], clientIds)
}
