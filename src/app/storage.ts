import { plainStore } from '@/platform/plainStore'
import { protectedStore } from '@/platform/protectedStore'
import { queue } from './queue'
import { jsonIn } from './values'

/**
 * Every key in the device's storage. `secret` values are kept in the keychain; `staysAtLogout` values are kept when the
 * user signs out.
 */
const keys = {
  USER_DATA: { secret: true },
  USER_TOKEN: { secret: true },
  REMEMBER_ME: { secret: true, staysAtLogout: true },
  MFA_DEVICE_TOKEN: { secret: true, staysAtLogout: true },
  IS_TRUST: { staysAtLogout: true },
  IS_TRUST_DATE: { staysAtLogout: true },
  IS_AUTH: {},
  IS_PUSH: {},
  PUSH_TOKEN: {},
  SUPPORT_CLIENTS: {},
  SELECT_CLIENTS: {},
  DRAFT_MESSAGE: {},
  NOTIFICATION_TONE: {},
  APP_ACTIVITY: {},
  SEND_MESSAGE: {},
  REVIEW_REQUEST: {},
  APP_NOTIFY_REQUEST: {},
} satisfies Record<string, { secret?: true; staysAtLogout?: true }>

export type StorageKey = keyof typeof keys

const keyOptions: Record<StorageKey, { secret?: true; staysAtLogout?: true }> = keys

export const asyncKeys = Object.keys(keys) as StorageKey[]

const storeOf = (key: StorageKey) => (keyOptions[key].secret ? protectedStore : plainStore)

const INSTALLED = 'INSTALLED'

/**
 * On iOS, the keychain survives when the app is deleted, but the plain store doesn't. Without the `INSTALLED` mark this
 * is the first start after an installation, so secrets of an earlier one are removed.
 */
async function forgetEarlierInstallation() {
  if (await plainStore.get(INSTALLED)) return
  await Promise.all(asyncKeys.filter((key) => keyOptions[key].secret).map((key) => protectedStore.remove(key)))
  await plainStore.set(INSTALLED, 'true')
}

let isInstallationKnown = false
const enqueue = queue()

/**
 * Runs storage operations one after the other, across both stores, in the order of the calls. A read therefore sees
 * every earlier write, and a log-out can't remove what the next sign-in stores.
 */
const inTurn = <T>(operation: () => Promise<T>) =>
  enqueue(async () => {
    if (!isInstallationKnown) await forgetEarlierInstallation()
    isInstallationKnown = true
    return operation()
  })

let isLoggedOut = false

/**
 * Screens that close after a log-out still save their state. Such writes are ignored, so that the next user doesn't
 * find them.
 */
const writeInTurn = async (key: StorageKey, write: () => Promise<void>) =>
  isLoggedOut && !keyOptions[key].staysAtLogout ? undefined : inTurn(write)

const removeSession = () =>
  inTurn(async () => {
    const leaving = asyncKeys.filter((key) => !keyOptions[key].staysAtLogout)
    await Promise.all(leaving.map((key) => storeOf(key).remove(key)))
  })

export const Storage = {
  setAsyncValues: (key: StorageKey, text: string) => writeInTurn(key, () => storeOf(key).set(key, text)),

  getAsyncValues: (key: StorageKey) => inTurn(() => storeOf(key).get(key)),

  removeAsyncValues: (key: StorageKey) => inTurn(() => storeOf(key).remove(key)),

  /**
   * Removes everything except the `staysAtLogout` values, and ignores further writes of other values until the next
   * sign-in.
   */
  removeLogoutValues() {
    isLoggedOut = true
    return removeSession()
  },

  /** Removes what the previous session may have left behind, and allows writes again. */
  beginSession() {
    isLoggedOut = false
    return removeSession()
  },
}

/** Returns undefined if the text is missing or not valid JSON. */
const parsed = <T>(text: string | null) => jsonIn(text) as T | undefined

export const readJson = async <T>(key: StorageKey) => parsed<T>(await Storage.getAsyncValues(key))

export const writeJson = (key: StorageKey, value: unknown) => Storage.setAsyncValues(key, JSON.stringify(value))

/** Reads, changes and writes a value as one step, so that two changes at the same time are both kept. */
export const changeJson = <T>(key: StorageKey, change: (old: T | undefined) => T) =>
  writeInTurn(key, async () => {
    const old = parsed<T>(await storeOf(key).get(key))
    await storeOf(key).set(key, JSON.stringify(change(old)))
  })
