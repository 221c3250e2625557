import { mimeOf, safeName, type LocalFile } from './localFile'

export type { LocalFile }

/** In a browser the files are in memory, and a path is a `blob:` address that only this page can read. */
const read = async (path: string) => (await fetch(path)).blob()

export async function fileAt(path: string, known: { name?: string | null; mime?: string | null } = {}) {
  const { size, type } = await read(path)
  const name = known.name || 'file'
  return { path, name, mime: known.mime || type || mimeOf(name), size } satisfies LocalFile
}

export async function isSameFile(one: LocalFile, other: LocalFile) {
  if (one.size !== other.size) return false
  const [bytes, others] = await Promise.all(
    [one, other].map(async ({ path }) => new Uint8Array(await (await read(path)).arrayBuffer())),
  )
  return bytes?.every((byte, index) => byte === others?.[index]) ?? false
}

const written = new Set<string>()

async function write(name: string, content: BlobPart, mime = mimeOf(name)): Promise<LocalFile> {
  const blob = new Blob([content], { type: mime })
  const path = URL.createObjectURL(blob)
  written.add(path)
  return { path, name: safeName(name), mime, size: blob.size }
}

export const keepBytes = (name: string, bytes: Uint8Array<ArrayBuffer>, mime?: string) => write(name, bytes, mime)

export const writeTextFile = (name: string, text: string, mime?: string) => write(name, text, mime)

export const deleteFile = ({ path }: Pick<LocalFile, 'path'>) => URL.revokeObjectURL(path)

export async function forgetFiles() {
  written.forEach((path) => deleteFile({ path }))
  written.clear()
}

export async function formOf(parts: readonly (readonly [part: string, file: Omit<LocalFile, 'size'>])[]) {
  const form = new FormData()
  for (const [part, { path, name, mime }] of parts)
    form.append(part, new File([await read(path)], name, { type: mime }))
  return form
}
