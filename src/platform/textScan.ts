import { extractTextFromImage } from 'expo-text-extractor'
import { deleteFile } from './files'
import { pickFile } from './pickers'

/** Takes a photo and reads its texts, on the device. The photo is gone when this completes. */
export async function scanText(): Promise<string[] | undefined> {
  const photo = await pickFile('camera')
  return photo && extractTextFromImage(photo.path).finally(() => deleteFile(photo))
}
