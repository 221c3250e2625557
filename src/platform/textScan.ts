import { extractTextFromImage } from 'expo-text-extractor'
import { deleteFile } from './files'
import { pickFile } from './pickers'

/**
 * Lets the user take a photo, reads its text on the device, and deletes it. Resolves to undefined if the user cancels.
 */
export async function scanText(): Promise<string[] | undefined> {
  const photo = await pickFile('camera')
  return photo && extractTextFromImage(photo.path).finally(() => deleteFile(photo))
}
