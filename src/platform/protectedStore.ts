import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store'

/** The device's keychain. It can't list its keys, so callers remove by name. */
export const protectedStore = {
  get: (key: string) => getItemAsync(key),
  set: (key: string, text: string) => setItemAsync(key, text),
  remove: (key: string) => deleteItemAsync(key),
}
