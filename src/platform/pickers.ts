import { getDocumentAsync } from 'expo-document-picker'
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import {
  getCameraPermissionsAsync,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
  type ImagePickerAsset,
} from 'expo-image-picker'
import { Platform } from 'react-native'
import { fileAt, type LocalFile } from './files'
import { isGranted, NotPermitted } from './permissions'

export type Picker = 'camera' | 'photo' | 'video' | 'file'

/** Photos are compressed, because a phone's original is too large for a message. */
const quality = 0.6

/** Lets the user choose one file. Resolves to undefined if the user cancels. */
export function pickFile(picker: Picker): Promise<LocalFile | undefined> {
  if (picker === 'camera') return takePhoto()
  if (picker === 'photo') return fromPhotos('images')
  if (picker === 'file') return fromDocuments('*/*')
  return Platform.OS === 'ios' ? fromPhotos('videos') : fromDocuments('video/*')
}

/** Lets the user choose a picture and crop it to a square, and scales it to `side` pixels. */
export async function pickSquarePicture(side: number) {
  const { assets } = await launchImageLibraryAsync({ mediaTypes: 'images', allowsEditing: true, aspect: [1, 1] })
  const [asset] = assets ?? []
  if (!asset) return undefined
  const scaled = await ImageManipulator.manipulate(asset.uri).resize({ width: side }).renderAsync()
  const { uri } = await scaled.saveAsync({ format: SaveFormat.PNG })
  return fileAt(uri, { name: asset.fileName?.replace(/(\.\w+)?$/, '.png'), mime: 'image/png' })
}

async function takePhoto() {
  if (!(await isGranted(getCameraPermissionsAsync, requestCameraPermissionsAsync))) throw new NotPermitted('camera')
  const { assets } = await launchCameraAsync({ mediaTypes: 'images', quality })
  return assets?.[0] && fileOf(assets[0])
}

/** Opens the system's picker, which needs no permission. `Compatible` requests formats that every phone can show. */
async function fromPhotos(mediaTypes: 'images' | 'videos') {
  // On Android, with any lower quality, expo-image-picker 57 turns a GIF into a JPEG that it still reports as a GIF. So
  // `compressed` reduces the quality instead. Remove when the library keeps GIFs.
  const isAndroid = Platform.OS === 'android'
  const { assets } = await launchImageLibraryAsync({
    mediaTypes,
    quality: isAndroid ? 1 : quality,
    preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
  })
  const [asset] = assets ?? []
  return asset && fileOf(isAndroid ? await compressed(asset) : asset)
}

/** Converts a picture to a smaller JPEG, but leaves a GIF or PNG unchanged. */
async function compressed(asset: ImagePickerAsset): Promise<ImagePickerAsset> {
  if (asset.mimeType === 'image/gif' || asset.mimeType === 'image/png') return asset
  const picture = await ImageManipulator.manipulate(asset.uri).renderAsync()
  const { uri } = await picture.saveAsync({ format: SaveFormat.JPEG, compress: quality })
  picture.release()
  return { ...asset, uri, mimeType: 'image/jpeg' }
}

function fileOf({ uri, fileName, mimeType }: ImagePickerAsset) {
  // For a converted picture the picker reports the name of the original, such as "IMG_0042.HEIC". The extension is
  // replaced by that of the converted file.
  const name = fileName?.replace(/(\.\w+)?$/, (ending) => /\.\w+$/.exec(uri)?.[0] ?? ending)
  return fileAt(uri, { name, mime: mimeType })
}

async function fromDocuments(type: string) {
  const [asset] = (await getDocumentAsync({ type, copyToCacheDirectory: true })).assets ?? []
  return asset && fileAt(asset.uri, { name: asset.name, mime: asset.mimeType })
}
