import { Platform } from 'react-native'
import { pickFile } from './pickers'

/** The picture in the photo library, and the actual type of each file that was written from it */
const mockPhone = { name: '', type: '', written: {} as Record<string, string> }

const mockWrite = (path: string, type: string) => {
  mockPhone.written[path] = type
  return path
}

jest.mock('expo-image-picker', () => ({
  UIImagePickerPreferredAssetRepresentationMode: {},
  // Like expo-image-picker on Android: below full quality, every picture except a PNG becomes a JPEG, but keeps its old
  // extension and type.
  launchImageLibraryAsync: async ({ quality }: { quality: number }) => {
    const { name, type } = mockPhone
    const ending = /png|gif|bmp|webp/.exec(type)?.[0] ?? 'jpeg'
    const bytes = quality < 1 && ending !== 'png' ? 'image/jpeg' : type
    return { assets: [{ uri: mockWrite(`file:///picked.${ending}`, bytes), fileName: name, mimeType: type }] }
  },
}))
jest.mock('expo-image-manipulator', () => ({
  SaveFormat: { JPEG: 'jpeg' },
  ImageManipulator: {
    manipulate: () => ({
      renderAsync: async () => ({
        saveAsync: async ({ format }: { format: string }) => ({
          uri: mockWrite('file:///drawn.jpg', `image/${format}`),
        }),
        release() {},
      }),
    }),
  },
}))
jest.mock('./files', () => ({ fileAt: async (path: string, known: object) => ({ path, ...known }) }))

// On iOS the picker reports the type of the file that it has written, so there is nothing to correct.
const onAndroid = Platform.OS === 'android' ? describe : describe.skip

onAndroid('a picture from the library of an Android phone', () => {
  it.each([
    ['Party.gif', 'image/gif', 'Party.gif', 'image/gif'],
    ['Screenshot.png', 'image/png', 'Screenshot.png', 'image/png'],
    ['IMG_0042.HEIC', 'image/heic', 'IMG_0042.jpg', 'image/jpeg'],
    ['Sticker.webp', 'image/webp', 'Sticker.jpg', 'image/jpeg'],
    ['1000004711', 'image/jpeg', '1000004711.jpg', 'image/jpeg'],
  ])('%s, %s, is sent as %s, %s', async (name, type, sentName, sentType) => {
    Object.assign(mockPhone, { name, type })
    const file = await pickFile('photo')
    expect(file).toMatchObject({ name: sentName, mime: sentType })
    expect(mockPhone.written[file?.path ?? '']).toBe(sentType)
  })
})
