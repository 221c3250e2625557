import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, dirname, join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'

type Part = string | Entry

const pathOf = (part: Part) =>
  typeof part !== 'string' ? part.path : part.startsWith('file:') ? fileURLToPath(part) : part

class Entry {
  path: string
  constructor(...parts: Part[]) {
    this.path = join(...parts.map(pathOf))
  }
  get uri() {
    return pathToFileURL(this.path).href
  }
  get name() {
    return basename(this.path)
  }
  get exists() {
    return existsSync(this.path)
  }
  get parentDirectory() {
    return new Directory(dirname(this.path))
  }
  delete() {
    rmSync(this.path, { recursive: true })
  }
  async copy(target: Entry) {
    cpSync(this.path, this.at(target))
  }
  async move(target: Entry) {
    renameSync(this.path, this.at(target))
    this.path = this.at(target)
  }
  private at = (target: Entry) => (target instanceof Directory ? join(target.path, this.name) : target.path)
}

export class File extends Entry {
  get size() {
    return statSync(this.path).size
  }
  create() {
    this.write('')
  }
  write(content: string | Uint8Array) {
    writeFileSync(this.path, content)
  }
  async bytes() {
    return new Uint8Array(readFileSync(this.path))
  }
}

export class Directory extends Entry {
  create() {
    mkdirSync(this.path, { recursive: true })
  }
  list = () =>
    readdirSync(this.path, { withFileTypes: true }).map((entry) =>
      entry.isDirectory() ? new Directory(this, entry.name) : new File(this, entry.name),
    )
}

const home = mkdtempSync(join(tmpdir(), 'phone-'))

/**
 * A stand-in for expo-file-system, which stores a phone's files in a temporary folder:
 * `jest.mock('expo-file-system', () => require('@/testing/fileSystem'))`
 */
export const Paths = { cache: new Directory(home, 'caches'), document: new Directory(home, 'documents') }
Paths.cache.create()
Paths.document.create()
afterAll(() => rmSync(home, { recursive: true }))
