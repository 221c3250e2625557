import { Directory, File, Paths } from 'expo-file-system'
import { Image } from 'expo-image'
import { mimeOf, safeName, type LocalFile } from './localFile'

export type { LocalFile }

/** Describes the file at a path that the system has returned. The size is always read from the file itself. */
export async function fileAt(path: string, known: { name?: string | null; mime?: string | null } = {}) {
  const file = new File(path)
  const name = known.name || file.name
  return { path, name, mime: known.mime || mimeOf(name), size: file.size } satisfies LocalFile
}

/** Whether two files have the same content */
export const isSameFile = async (one: LocalFile, other: LocalFile) =>
  one.size === other.size && new File(one.path).md5 === new File(other.path).md5

let written = 0

/** Creates a folder in the cache directory. Each file gets its own, so that names never clash. */
function createFolder() {
  const folder = new Directory(Paths.cache, 'files', `${Date.now()}-${++written}`)
  folder.create({ intermediates: true })
  return folder
}

/** Writes a file to the cache directory, which needs no permission. */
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
    // The system clears the cache directory when it needs space.
  }
}

/** Moves a file that the system has stored elsewhere into the cache directory, where `forgetFiles` deletes it. */
export async function adoptFile(path: string) {
  const file = new File(path)
  await file.move(createFolder())
  return fileAt(file.uri)
}

/** The folders in the cache directory that hold the user's files, and what fills them */
const FOLDERS = [
  'files', // this module
  'ImagePicker',
  'DocumentPicker',
  'ImageManipulator',
  'ExpoAudio', // the recorder on iOS
  'Audio', // the recorder on Android
  '.clipboard', // pictures copied on Android
]

/** Deletes all files that were downloaded, picked, copied, recorded or shown. Files that the user has saved stay. */
export async function forgetFiles() {
  for (const name of FOLDERS) {
    const folder = new Directory(Paths.cache, name)
    // The folder itself stays: expo-clipboard 57 creates `.clipboard` only once while the app runs, and couldn't copy a
    // picture without it.
    if (folder.exists) folder.list().forEach((entry) => entry.delete())
  }
  await Promise.all([Image.clearDiskCache(), Image.clearMemoryCache()])
}

/**
 * Builds a multipart body with these files, in this order, for `XMLHttpRequest`. React Native reads the files while it
 * sends the request. On iOS it derives the type that the server sees from the file's extension, and ignores `mime`.
 */
export async function formOf(parts: readonly (readonly [part: string, file: Omit<LocalFile, 'size'>])[]) {
  const form = new FormData()
  for (const [part, { path, name, mime }] of parts) {
    const file = new File(path)
    // With React Native 0.86 on iOS, a request with a missing file never finishes. Remove when the request fails.
    if (!file.exists) throw new Error('A file that was to be sent is gone')
    form.append(part, { uri: file.uri, name, type: mime } as unknown as Blob)
  }
  return form
}
