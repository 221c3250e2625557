import { readJson, Storage } from '@/app/storage'
import { IS_PUSH, store } from '@/app/store'
import { appVersion } from '@/platform/device'
import { pushDevice } from '@/platform/push'
import { HttpError } from './http'
import type { TokenData } from './records'
import { del, post } from './send'
import { requestTokens } from './tokens'

const selectedClients = () => store.getState().user.selClient || undefined

export async function subscribePushNotification(deviceToken: string) {
  const clientIds = selectedClients()
  const fields = { deviceToken, ...pushDevice, appVersion, loginForClient: clientIds, clientIds }
  const result = await post('subscribePush', fields)
  if (result.status) {
    store.dispatch(IS_PUSH(true))
    await Storage.setAsyncValues('IS_PUSH', 'true')
  }
  return result
}

/** `keepSetting` unsubscribes without changing the user's own setting for notifications. */
export async function unsubscribePushNotification(deviceToken: string, { keepSetting = false } = {}) {
  const fields = { deviceToken, appVersion: keepSetting ? undefined : appVersion, clientIds: selectedClients() }
  const result = await del('unsubscribePush', fields)
  if (result.status) {
    store.dispatch(IS_PUSH(false))
    if (!keepSetting) await Storage.setAsyncValues('IS_PUSH', 'false')
  }
  return result
}

/**
 * Unsubscribes while the user signs out. Reads the tokens at once, because the session's data is deleted before the
 * request finishes.
 */
export async function unsubscribeLeavingUser() {
  const { tokenId } = store.getState().user.user
  const clientIds = selectedClients()
  const [deviceToken, tokens] = await Promise.all([
    Storage.getAsyncValues('PUSH_TOKEN'),
    readJson<TokenData>('USER_TOKEN'),
  ])
  if (!deviceToken || !tokenId) return
  const unsubscribe = (token: string) => del('unsubscribePush', { deviceToken, clientIds }, { as: { token } })

  // If the access token has expired, this renews it: otherwise the signed-out phone would still notify of customers'
  // texts.
  await unsubscribe(tokenId).catch(async (error: unknown) => {
    if (!(error instanceof HttpError) || error.status !== 401 || !tokens?.refresh_token) throw error
    const renewed = await requestTokens({ grant_type: 'refresh_token', refresh_token: tokens.refresh_token })
    if (renewed?.access_token) await unsubscribe(renewed.access_token)
  })
}
