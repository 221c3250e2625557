import { requireNativeModule } from 'expo'
import { setImageAsync } from 'expo-clipboard'
import { File, Paths } from 'expo-file-system'
import { Album, Asset, getPermissionsAsync, requestPermissionsAsync } from 'expo-media-library'
import { shareAsync } from 'expo-sharing'
import { Platform } from 'react-native'
import { open } from 'react-native-file-viewer-turbo'
import type { LocalFile } from './localFile'
import { isGranted, NotPermitted } from './permissions'

/** What the system does with a file of ours. Only the photo library needs a permission. */

export const viewFile = ({ path }: LocalFile) => open(path, { showOpenWithDialog: true })

export const shareFile = ({ path, mime }: LocalFile, title: string) =>
  shareAsync(path, { mimeType: mime, dialogTitle: title })

export const copyImageFile = async ({ path }: LocalFile) => setImageAsync(await new File(path).base64())

/** Saves a picture or a video as what it is. */
export async function saveToPhotos({ path }: LocalFile, albumName: string) {
  // Newer Androids let every app add to the photos; iOS shows its albums only to who may read them.
  const isOnlyAdding = Platform.OS === 'android'
  const check = () => getPermissionsAsync(isOnlyAdding)
  const request = () => requestPermissionsAsync(isOnlyAdding)
  if (!(await isGranted(check, request))) throw new NotPermitted('photos')
  const asset = await Asset.create(path)
  try {
    const album = await Album.get(albumName)
    await (album ? album.add(asset) : Album.create(albumName, [asset]))
  } catch {
    // With limited access there are no albums. The file is among the photos all the same.
  }
}

type Downloads = {
  save: (path: string, name: string, mime: string, notice?: string) => Promise<void>
}

/**
 * Saves any other file: on iOS among the app's documents, on Android in the phone's Downloads. There a `notice` is
 * shown in a notification that opens the file.
 */
export async function saveToFiles({ path, name, mime }: LocalFile, notice?: string) {
  if (Platform.OS === 'ios') await new File(path).copy(new File(Paths.document, name), { overwrite: true })
  // Our own, in `modules/downloads`.
  else await requireNativeModule<Downloads>('Downloads').save(path, name, mime, notice)
}
