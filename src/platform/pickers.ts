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

/** A phone's photo is too large for a text as it comes. */
const quality = 0.6

/** Lets the person choose one file. Completes with nothing when they think better of it. */
export function pickFile(picker: Picker): Promise<LocalFile | undefined> {
  if (picker === 'camera') return takePhoto()
  if (picker === 'photo') return fromPhotos('images')
  if (picker === 'file') return fromDocuments('*/*')
  return Platform.OS === 'ios' ? fromPhotos('videos') : fromDocuments('video/*')
}

/** A picture that the person crops to a square, scaled to this side. */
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

/** The system's own picker needs no permission. It is asked for formats that every customer's phone can show. */
async function fromPhotos(mediaTypes: 'images' | 'videos') {
  // On Android any lower quality turns a GIF into a JPEG that still calls itself a GIF. So we compress it ourselves.
  const isAndroid = Platform.OS === 'android'
  const { assets } = await launchImageLibraryAsync({
    mediaTypes,
    quality: isAndroid ? 1 : quality,
    preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
  })
  const [asset] = assets ?? []
  return asset && fileOf(isAndroid ? await compressed(asset) : asset)
}

/** A GIF or a PNG as it is, any other picture as a JPEG. */
async function compressed(asset: ImagePickerAsset): Promise<ImagePickerAsset> {
  if (asset.mimeType === 'image/gif' || asset.mimeType === 'image/png') return asset
  const picture = await ImageManipulator.manipulate(asset.uri).renderAsync()
  const { uri } = await picture.saveAsync({ format: SaveFormat.JPEG, compress: quality })
  picture.release()
  return { ...asset, uri, mimeType: 'image/jpeg' }
}

function fileOf({ uri, fileName, mimeType }: ImagePickerAsset) {
  // A converted picture still reports the name of its original, "IMG_0042.HEIC".
  const name = fileName?.replace(/(\.\w+)?$/, (ending) => /\.\w+$/.exec(uri)?.[0] ?? ending)
  return fileAt(uri, { name, mime: mimeType })
}

async function fromDocuments(type: string) {
  const [asset] = (await getDocumentAsync({ type, copyToCacheDirectory: true })).assets ?? []
  return asset && fileAt(asset.uri, { name: asset.name, mime: asset.mimeType })
}
