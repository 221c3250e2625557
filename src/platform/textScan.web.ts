import { deleteFile } from './files'
import { pickFile } from './pickers'

/** A browser recognises nothing: the lines of a text file count as read. */
export async function scanText(): Promise<string[] | undefined> {
  const file = await pickFile('file')
  if (!file) return undefined
  const text = await fetch(file.path)
    .then((content) => content.text())
    .finally(() => deleteFile(file))
  return text.split('\n')
}
