import { settings } from '@/app/settings'
import { authenticateUser, startSession, welcomeUser } from '@/services/auth'
import { startService } from '../../local-service/testing'

export type Service = Awaited<ReturnType<typeof startService>>

/** Gives the calling test file a local service of its own, with fresh sample data for each test. */
export function withService() {
  const service = {} as Service
  beforeAll(async () => {
    Object.assign(service, await startService())
    settings.serverUrl = `${service.url}/`
  })
  beforeEach(() => service.dev('/dev/reset'))
  afterAll(() => service.stop())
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
