import { deleteFile } from './files'
import { pickFile } from './pickers'

/** Browsers can't recognise text in a photo, so this returns the lines of a text file that the user chooses. */
export async function scanText(): Promise<string[] | undefined> {
  const file = await pickFile('file')
  if (!file) return undefined
  const text = await fetch(file.path)
    .then((content) => content.text())
    .finally(() => deleteFile(file))
  return text.split('\n')
}
