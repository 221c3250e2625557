import { Directory, File, Paths } from 'expo-file-system'
import { Image } from 'expo-image'
import { mimeOf, safeName, type LocalFile } from './localFile'

export type { LocalFile }

/** The file at a path that the system has handed over. Its size is measured, never taken on trust. */
export async function fileAt(path: string, told: { name?: string | null; mime?: string | null } = {}) {
  const file = new File(path)
  const name = told.name || file.name
  return { path, name, mime: told.mime || mimeOf(name), size: file.size } satisfies LocalFile
}

let written = 0

/** Each file gets a folder of its own in the caches, so that names never clash. */
function createFolder() {
  const folder = new Directory(Paths.cache, 'files', `${Date.now()}-${++written}`)
  folder.create({ intermediates: true })
  return folder
}

/** Writes a file to the caches, which need no permission. */
async function write(name: string, content: string | Uint8Array, mime = mimeOf(name)): Promise<LocalFile> {
  const file = new File(createFolder(), safeName(name))
  file.create()
  file.write(content)
  return { path: file.uri, name: safeName(name), mime, size: file.size }
}

export const keepBytes = (name: string, bytes: Uint8Array<ArrayBuffer>, mime?: string) => write(name, bytes, mime)

export const writeTextFile = (name: string, text: string, mime?: string) => write(name, text, mime)

export function deleteFile({ path }: Pick<LocalFile, 'path'>) {
  try {
    new File(path).delete()
  } catch {
    // What stays in the caches is the system's to clear.
  }
}

/** Moves a file that the system has left somewhere else into the caches, where a sign-out removes it. */
export async function adoptFile(path: string) {
  const file = new File(path)
  await file.move(createFolder())
  return fileAt(file.uri)
}

/** The folders in the caches that hold the user's files, and who fills them */
const FOLDERS = [
  'files', // this module
  'ImagePicker',
  'DocumentPicker',
  'ImageManipulator',
  'ExpoAudio', // the recorder on iOS
  'Audio', // the recorder on Android
  '.clipboard', // pictures copied on Android
]

/** Removes all that was downloaded, picked, copied, recorded or shown. What a person has saved is theirs and stays. */
export async function forgetFiles() {
  for (const name of FOLDERS) {
    const folder = new Directory(Paths.cache, name)
    // The folder itself stays: the clipboard creates its own only once, and couldn't copy a picture without it.
    if (folder.exists) folder.list().forEach((entry) => entry.delete())
  }
  await Promise.all([Image.clearDiskCache(), Image.clearMemoryCache()])
}

/**
 * A multipart body of files, in their order, for `XMLHttpRequest`. React Native reads each file at its address while it
 * sends. On iOS the type that the server sees is that of the file's extension.
 */
export async function formOf(parts: readonly (readonly [part: string, file: Omit<LocalFile, 'size'>])[]) {
  const form = new FormData()
  for (const [part, { path, name, mime }] of parts) {
    const file = new File(path)
    // iOS never answers a request whose file is missing.
    if (!file.exists) throw new Error('A file that was to be sent is gone')
    form.append(part, { uri: file.uri, name, type: mime } as unknown as Blob)
  }
  return form
}
