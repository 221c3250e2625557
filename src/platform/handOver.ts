import { setImageAsync } from 'expo-clipboard'
import { Directory, File, Paths } from 'expo-file-system'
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

/**
 * Saves any other file: on iOS among the app's documents, on Android in a folder that the person names, as its shared
 * folders are closed to apps. Completes with whether they went through with it.
 */
export async function saveToFiles({ path, name, mime }: LocalFile) {
  if (Platform.OS === 'ios') {
    await new File(path).copy(new File(Paths.document, name), { overwrite: true })
    return true
  }
  const folder = await Directory.pickDirectoryAsync(androidDownloads).catch(unlessCancelled)
  folder?.createFile(name, mime).write(await new File(path).bytes())
  return folder !== undefined
}

const androidDownloads = 'content://com.android.externalstorage.documents/document/primary%3ADownload'

function unlessCancelled(error: { code?: string }) {
  if (!error.code?.includes('CANCEL')) throw error
  return undefined
}
