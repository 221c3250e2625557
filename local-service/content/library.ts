import { statSync } from 'node:fs'
import { basename, join } from 'node:path'
import { ofClients, text, tokenId, whole, type Field } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { Refusal, WrongRequest } from '../core/refusals'
import { accountOf, nextId, state, type Client } from '../core/state'
import { keepUpload } from '../core/uploads'
import { assertKeepsLibrary, assertPublishes } from './rights'
import { sampleLibrary } from './sample'

export interface LibraryFile {
  id: number
  /** Relative to the service's address */
  path: string
  fileName: string
  displayName: string
  description: string
  /** In bytes */
  size: number
  isPublished: boolean
}

/** The files in an account's media library, the newest first */
export const libraryOf = perClient((client): LibraryFile[] =>
  (sampleLibrary[client.id] ?? []).map((file) => ({
    description: '',
    isPublished: false,
    ...file,
    path: `/files/${file.fileName}`,
    size: statSync(join(__dirname, '../files', file.fileName)).size,
  })),
)

/** Finds files of any account by their comma-separated ids, in the order of the ids. Skips deleted files. */
export function libraryFiles(idList: string | null | undefined): LibraryFile[] {
  const all = [...state.clients.values()].flatMap(libraryOf)
  return (idList ?? '').split(',').flatMap((id) => all.find((file) => String(file.id) === id) ?? [])
}

/** Unlike the field `filled`, this one accepts a name that consists of spaces. */
const name: Field<string> = { is: 'a text that is not empty', read: (value) => text.read(value) || undefined }

export const mediaLibraryEndpoints = [
  endpoint('GET mossgate/getMediaFilesList.json', {
    query: ofClients,
    answer({ clients, origin }) {
      return { mediaFilesList: clients.flatMap(libraryOf).map((file) => fileRecord(file, origin)) }
    },
  }),

  endpoint('POST mossgate/uploadMediaFile.json', {
    query: { tokenId, fileDisplayName: name, description: text },
    files: /^fileUpload$/,
    async answer({ query, files, clients, origin }) {
      const file = { id: nextId(), isPublished: false, ...(await stored(files, query)) }
      libraryOf(accountOf(clients)).unshift(file)
      return fileRecord(file, origin)
    },
  }),

  endpoint('POST mossgate/updateMediaFile.json', {
    query: { tokenId, mediaFileId: whole, fileDisplayName: name, description: text },
    files: /^fileUpload$/,
    async answer({ query, files, clients, user, origin }) {
      assertKeepsLibrary(user)
      const { file } = fileWith(clients, query.mediaFileId)
      const next = await stored(files, query)
      // To change only the texts, the app uploads the file as downloaded, named after its URL. Keep the original name.
      if (next.fileName === basename(file.path)) next.fileName = file.fileName
      return fileRecord(Object.assign(file, next), origin)
    },
  }),

  endpoint('GET mossgate/deleteMediaFile.json', {
    query: { tokenId, fileId: whole },
    answer({ query, clients, user }) {
      assertKeepsLibrary(user)
      const { library, file } = fileWith(clients, query.fileId)
      library.splice(library.indexOf(file), 1)
      return {}
    },
  }),

  publishing('POST mossgate/publishMediaFiles.json', true),
  publishing('POST mossgate/unPublishMediaFiles.json', false),
]

function publishing(route: `POST ${string}`, isPublished: boolean) {
  return endpoint(route, {
    query: { tokenId, mediaFileId: whole },
    answer({ query, clients, user }) {
      assertPublishes(user)
      fileWith(clients, query.mediaFileId).file.isPublished = isPublished
      return {}
    },
  })
}

async function stored([upload, ...more]: File[], details: { fileDisplayName: string; description: string }) {
  if (!upload || more.length > 0) throw new WrongRequest('The form must have exactly one part, fileUpload.')
  if (upload.size === 0) throw new Refusal('This file is empty.')
  return {
    path: await keepUpload(upload),
    fileName: upload.name,
    displayName: details.fileDisplayName,
    description: details.description,
    size: upload.size,
  }
}

function fileWith(clients: Client[], id: number) {
  for (const library of clients.map(libraryOf)) {
    const file = library.find((known) => known.id === id)
    if (file) return { library, file }
  }
  throw new Refusal('This file no longer exists.')
}

function fileRecord(file: LibraryFile, origin: string) {
  // The service doesn't read the files, so it says that all pictures are as large as the samples.
  const side = /\.(bmp|gif|jpe?g|png)$/.test(file.path) ? 600 : null
  return {
    mediaFileId: file.id,
    url: `${origin}${file.path}`,
    displayFileName: file.displayName,
    mediaFilename: file.fileName,
    description: file.description,
    width: side,
    height: side,
    fileSize: file.size,
    published: file.isPublished,
  }
}
