import { Contact, ContactField, requestPermissionsAsync } from 'expo-contacts'
import { PermissionsAndroid, Platform } from 'react-native'
import type { DeviceContact, Rationale } from './deviceContact'

/** On Android this uses React Native's request, because that of expo-contacts 57 can't show a rationale. */
const mayRead = async (rationale: Rationale) =>
  Platform.OS === 'android'
    ? (await PermissionsAndroid.request('android.permission.READ_CONTACTS', rationale)) === 'granted'
    : (await requestPermissionsAsync()).granted

/** Resolves to all entries, or to null if the app isn't allowed to read them. */
export async function readAddressBook(rationale: Rationale): Promise<DeviceContact[] | null> {
  if (!(await mayRead(rationale))) return null
  const entries = await Contact.getAllDetails([ContactField.GIVEN_NAME, ContactField.FAMILY_NAME, ContactField.PHONES])
  return entries.map((entry) => ({ ...entry, phones: entry.phones ?? [] }))
}
