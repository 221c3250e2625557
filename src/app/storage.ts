import { plainStore } from '@/platform/plainStore'
import { protectedStore } from '@/platform/protectedStore'
import { queue } from './queue'
import { jsonIn } from './values'

/** Everything that outlives the app's run, and whether a log-out leaves it and the keychain keeps it. */
const kept = {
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

export type StorageKey = keyof typeof kept

const traits: Record<StorageKey, { secret?: true; staysAtLogout?: true }> = kept

export const asyncKeys = Object.keys(kept) as StorageKey[]

const storeOf = (key: StorageKey) => (traits[key].secret ? protectedStore : plainStore)

const INSTALLED = 'INSTALLED'

/** iOS keeps the keychain when the app is deleted, but not the plain store: its mark tells a first start. */
async function forgetEarlierInstallation() {
  if (await plainStore.get(INSTALLED)) return
  await Promise.all(asyncKeys.filter((key) => traits[key].secret).map((key) => protectedStore.remove(key)))
  await plainStore.set(INSTALLED, 'true')
}

let isInstallationKnown = false
const enqueue = queue()

/**
 * Operations run one after the other, across both stores, in the order in which they were asked for: what is
 * read after a write is what was written, and a log-out never removes what the next sign-in stores.
 */
const inTurn = <T>(operation: () => Promise<T>) =>
  enqueue(async () => {
    if (!isInstallationKnown) await forgetEarlierInstallation()
    isInstallationKnown = true
    return operation()
  })

let isLoggedOut = false

/** Screens that close after a log-out still save what they hold. None of it may wait there for the next user. */
const writeInTurn = async (key: StorageKey, write: () => Promise<void>) =>
  isLoggedOut && !traits[key].staysAtLogout ? undefined : inTurn(write)

const removeSession = () =>
  inTurn(async () => {
    const leaving = asyncKeys.filter((key) => !traits[key].staysAtLogout)
    await Promise.all(leaving.map((key) => storeOf(key).remove(key)))
  })

export const Storage = {
  setAsyncValues: (key: StorageKey, text: string) => writeInTurn(key, () => storeOf(key).set(key, text)),

  getAsyncValues: (key: StorageKey) => inTurn(() => storeOf(key).get(key)),

  removeAsyncValues: (key: StorageKey) => inTurn(() => storeOf(key).remove(key)),

  /** Removes all but the remembered sign-in and the device's trust, and takes nothing else until the next sign-in. */
  removeLogoutValues() {
    isLoggedOut = true
    return removeSession()
  },

  /** A session begins with nothing of the one before it, however that one ended. */
  beginSession() {
    isLoggedOut = false
    return removeSession()
  },
}

/** What was stored as JSON; nothing when it is absent or unreadable. */
const parsed = <T>(text: string | null) => jsonIn(text) as T | undefined

export const readJson = async <T>(key: StorageKey) => parsed<T>(await Storage.getAsyncValues(key))

export const writeJson = (key: StorageKey, value: unknown) => Storage.setAsyncValues(key, JSON.stringify(value))

/** Reads, changes and writes back as one step, so that two changes at once both stay. */
export const changeJson = <T>(key: StorageKey, change: (old: T | undefined) => T) =>
  writeInTurn(key, async () => {
    const old = parsed<T>(await storeOf(key).get(key))
    await storeOf(key).set(key, JSON.stringify(change(old)))
  })
