import { randomUUID } from 'node:crypto'
import { mkdirSync, rmSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { extname, join } from 'node:path'

let folder = ''

/** Creates the folder for uploads, a temporary one for each port. It is deleted when the service stops. */
export function openUploads(port: number) {
  folder = join(tmpdir(), `quillory-uploads-${port}`)
  emptyUploads()
  mkdirSync(folder, { recursive: true })
}

export const emptyUploads = () => folder && rmSync(folder, { recursive: true, force: true })

export const uploadPath = (name: string) => join(folder, name)

/** Saves a file under a random name with its original extension. Resolves to the path under which it is served. */
export async function keepUpload(file: File) {
  const name =
    randomUUID() +
    extname(file.name)
      .replace(/[^.\w]/g, '')
      .toLowerCase()
  await writeFile(uploadPath(name), Buffer.from(await file.arrayBuffer()))
  return `/files/${name}`
}
