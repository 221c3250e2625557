/**
 * Stands in for the keychain, which browsers lack. IndexedDB holds the encrypted values together with their key, which
 * scripts can use but not read.
 */
const dbName = 'protected'

const resultOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

let opening: Promise<IDBDatabase> | undefined

function open() {
  opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open(dbName, 1)
    request.onupgradeneeded = () => request.result.createObjectStore('values')
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
  return opening
}

const values = async (mode: IDBTransactionMode) => (await open()).transaction('values', mode).objectStore('values')

async function cipherKey(): Promise<CryptoKey> {
  const kept = await resultOf<CryptoKey | undefined>((await values('readonly')).get('key'))
  if (kept) return kept
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  await resultOf((await values('readwrite')).put(fresh, 'key'))
  return fresh
}

type Sealed = { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer }

export const protectedStore = {
  async get(key: string): Promise<string | null> {
    const sealed = await resultOf<Sealed | undefined>((await values('readonly')).get(`value:${key}`))
    if (!sealed) return null
    const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: sealed.iv }, await cipherKey(), sealed.data)
    return new TextDecoder().decode(plain)
  },
  async set(key: string, text: string) {
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await cipherKey(), new TextEncoder().encode(text))
    await resultOf((await values('readwrite')).put({ iv, data } satisfies Sealed, `value:${key}`))
  },
  async remove(key: string) {
    await resultOf((await values('readwrite')).delete(`value:${key}`))
  },
}
