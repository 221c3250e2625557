import { requireNativeModule } from 'expo'
import { setImageAsync } from 'expo-clipboard'
import { File, Paths } from 'expo-file-system'
import { Album, Asset, getPermissionsAsync, requestPermissionsAsync } from 'expo-media-library'
import { shareAsync } from 'expo-sharing'
import { Platform } from 'react-native'
import { open } from 'react-native-file-viewer-turbo'
import type { LocalFile } from './localFile'
import { isGranted, NotPermitted } from './permissions'

// Opens, shares, copies and saves the app's files. Only the photo library needs a permission.

export const viewFile = ({ path }: LocalFile) => open(path, { showOpenWithDialog: true })

export const shareFile = ({ path, mime }: LocalFile, title: string) =>
  shareAsync(path, { mimeType: mime, dialogTitle: title })

export const copyImageFile = async ({ path }: LocalFile) => setImageAsync(await new File(path).base64())

/** Saves a picture or a video to an album of the photo library. */
export async function saveToPhotos({ path }: LocalFile, albumName: string) {
  // Android needs at most the permission to write. iOS shows an app the album only with the permission to read.
  const writeOnly = Platform.OS === 'android'
  const check = () => getPermissionsAsync(writeOnly)
  const request = () => requestPermissionsAsync(writeOnly)
  if (!(await isGranted(check, request))) throw new NotPermitted('photos')
  const asset = await Asset.create(path)
  try {
    const album = await Album.get(albumName)
    await (album ? album.add(asset) : Album.create(albumName, [asset]))
  } catch {
    // With limited access the app can't use albums. The file is in the photo library anyway.
  }
}

type Downloads = {
  save: (path: string, name: string, mime: string, notice?: string) => Promise<void>
}

/**
 * Saves any other file: on iOS among the app's documents, on Android in the phone's Downloads folder. `notice` is the
 * text of a notification that opens the file; only Android shows it.
 */
export async function saveToFiles({ path, name, mime }: LocalFile, notice?: string) {
  if (Platform.OS === 'ios') await new File(path).copy(new File(Paths.document, name), { overwrite: true })
  // The app's own native module, in `modules/downloads`
  else await requireNativeModule<Downloads>('Downloads').save(path, name, mime, notice)
}
