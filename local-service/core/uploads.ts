import { randomUUID } from 'node:crypto'
import { mkdirSync, rmSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { extname, join } from 'node:path'

let folder = ''

/** Uploads live in a temporary folder, one for each port, as long as the service runs. */
export function openUploads(port: number) {
  folder = join(tmpdir(), `quillory-uploads-${port}`)
  emptyUploads()
  mkdirSync(folder, { recursive: true })
}

export const emptyUploads = () => folder && rmSync(folder, { recursive: true, force: true })

export const uploadPath = (name: string) => join(folder, name)

/** Keeps a file and gives the path under which the service hands it out, with the extension it came with. */
export async function keepUpload(file: File) {
  const name =
    randomUUID() +
    extname(file.name)
      .replace(/[^.\w]/g, '')
      .toLowerCase()
  await writeFile(uploadPath(name), Buffer.from(await file.arrayBuffer()))
  return `/files/${name}`
}
