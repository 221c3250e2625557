import { plainStore } from '@/platform/plainStore'
import { protectedStore } from '@/platform/protectedStore'
import { asyncKeys, changeJson, readJson, Storage } from './storage'

/** A store with a delay. The keychain's is longer, as on a device. */
function mockStore(delayMs: number) {
  const values = new Map<string, string>()
  const after = async <T>(work: () => T) => {
    await new Promise((resolve) => setTimeout(resolve, delayMs))
    return work()
  }
  return {
    values,
    get: (key: string) => after(() => values.get(key) ?? null),
    set: (key: string, text: string) => after(() => void values.set(key, text)),
    remove: (key: string) => after(() => void values.delete(key)),
  }
}

jest.mock('@/platform/plainStore', () => ({ plainStore: mockStore(1) }))
jest.mock('@/platform/protectedStore', () => ({ protectedStore: mockStore(5) }))

const held = (store: unknown) => (store as ReturnType<typeof mockStore>).values

beforeEach(() => Storage.beginSession())

it('keeps tokens and passwords only in the keychain', async () => {
  await Promise.all(asyncKeys.map((key) => Storage.setAsyncValues(key, 'x')))
  expect([...held(protectedStore).keys()].sort()).toEqual([
    'MFA_DEVICE_TOKEN',
    'REMEMBER_ME',
    'USER_DATA',
    'USER_TOKEN',
  ])
  expect([...held(plainStore).keys()]).not.toContain('USER_DATA')
})

it('keeps the remembered sign-in and the trusted device at a log-out, and what the next sign-in writes right after it', async () => {
  await Promise.all(asyncKeys.map((key) => Storage.setAsyncValues(key, 'old')))
  void Storage.removeLogoutValues()
  void Storage.beginSession()
  void Storage.setAsyncValues('USER_DATA', 'next user')
  expect(await Storage.getAsyncValues('USER_DATA')).toBe('next user')
  const left = [...held(plainStore).keys(), ...held(protectedStore).keys()].sort()
  expect(left).toEqual(['INSTALLED', 'IS_TRUST', 'IS_TRUST_DATE', 'MFA_DEVICE_TOKEN', 'REMEMBER_ME', 'USER_DATA'])
})

it('keeps both of two simultaneous changes, and replaces a value that isn’t valid JSON', async () => {
  await Storage.setAsyncValues('APP_ACTIVITY', 'not JSON')
  expect(await readJson('APP_ACTIVITY')).toBeUndefined()
  const add = (day: string) => changeJson<string[]>('APP_ACTIVITY', (days = []) => [...days, day])
  await Promise.all([add('monday'), add('tuesday')])
  expect(await readJson('APP_ACTIVITY')).toEqual(['monday', 'tuesday'])
})

it('ignores what screens save when they close after a log-out', async () => {
  void Storage.removeLogoutValues()
  await changeJson('DRAFT_MESSAGE', () => ['half a sentence'])
  await Storage.setAsyncValues('IS_AUTH', 'true')
  await Storage.setAsyncValues('IS_TRUST', 'the next sign-in')
  const keys = ['DRAFT_MESSAGE', 'IS_AUTH', 'IS_TRUST'] as const
  expect(await Promise.all(keys.map(Storage.getAsyncValues))).toEqual([null, null, 'the next sign-in'])
})

it('clears the keychain after a new installation, but not at later starts', async () => {
  const start = () => {
    jest.resetModules()
    jest.doMock('@/platform/plainStore', () => ({ plainStore }))
    jest.doMock('@/platform/protectedStore', () => ({ protectedStore }))
    return (require('./storage') as typeof import('./storage')).Storage
  }
  await Storage.setAsyncValues('USER_DATA', 'Nora')
  await Storage.setAsyncValues('REMEMBER_ME', 'her password')
  expect(await start().getAsyncValues('USER_DATA')).toBe('Nora')
  held(plainStore).clear()
  expect(await start().getAsyncValues('USER_DATA')).toBeNull()
  expect(held(protectedStore).size).toBe(0)
})
