import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store'

/** Stores secrets in the device's keychain. The keychain can't list its keys, so callers remove each value by name. */
export const protectedStore = {
  get: (key: string) => getItemAsync(key),
  set: (key: string, text: string) => setItemAsync(key, text),
  remove: (key: string) => deleteItemAsync(key),
}
