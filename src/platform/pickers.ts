import { getDocumentAsync } from 'expo-document-picker'
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import {
  getCameraPermissionsAsync,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
  type ImagePickerResult,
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
  return fileOf(await launchCameraAsync({ mediaTypes: 'images', quality }))
}

/** The system's own picker needs no permission. It is asked for formats that every customer's phone can show. */
const fromPhotos = async (mediaTypes: 'images' | 'videos') =>
  fileOf(
    await launchImageLibraryAsync({
      mediaTypes,
      quality,
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    }),
  )

function fileOf({ assets }: ImagePickerResult) {
  const [asset] = assets ?? []
  if (!asset) return undefined
  // A converted picture still reports the name of its original, "IMG_0042.HEIC".
  const name = asset.fileName?.replace(/\.\w+$/, (ending) => /\.\w+$/.exec(asset.uri)?.[0] ?? ending)
  return fileAt(asset.uri, { name, mime: asset.mimeType })
}

async function fromDocuments(type: string) {
  const [asset] = (await getDocumentAsync({ type, copyToCacheDirectory: true })).assets ?? []
  return asset && fileAt(asset.uri, { name: asset.name, mime: asset.mimeType })
}
