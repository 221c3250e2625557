import { ask } from '@/app/ask'
import { getFileType } from '@/app/stringUtils'
import { isSameId, splitIds } from '@/app/values'
import { libraryFileSize } from '@/calls/content'
import type { LocalFile } from '@/platform/files'
import type { MediaFile } from '@/services/mediaLibrary'

/** The kinds of files that can be attached to a message, by file extension */
const ATTACHMENT_KINDS = [
  { kind: 'image', extensions: ['BMP', 'GIF', 'JPEG', 'JPG', 'PNG'], icon: 'file-image' },
  { kind: 'video', extensions: ['3GP', '3GPP', 'MP4', 'MPEG', 'MPG', 'WEBM', 'MOV'], icon: 'file-video' },
  { kind: 'audio', extensions: ['M4A', 'AMR', 'MP3', 'OGG'], icon: 'file-audio' },
  { kind: 'contact card', extensions: ['VCF', 'VCARD'], icon: 'address-card' },
  { kind: 'spreadsheet', extensions: ['CSV'], icon: 'file-csv' },
  { kind: 'PDF', extensions: ['PDF'], icon: 'file-pdf' },
  { kind: 'calendar', extensions: ['ICS'], icon: 'calendar-alt' },
] as const

const unknownKind = { kind: 'file', icon: 'file-alt' } as const

/** Returns the file extension of a name or URL. In a URL, the query and the hash are ignored. */
export const extensionOf = (nameOrUrl: string) =>
  getFileType(/^https?:/i.test(nameOrUrl) ? nameOrUrl.replace(/[?#].*/, '') : nameOrUrl)

export const kindOf = (nameOrUrl: string) => {
  const extension = extensionOf(nameOrUrl).toUpperCase()
  return ATTACHMENT_KINDS.find(({ extensions }) => (extensions as readonly string[]).includes(extension)) ?? unknownKind
}

/** A file of a message: the id of a file in the media library, or a file on this device */
export type Media = string | LocalFile

/** Returns the ids without those of files that were deleted from the library. Returns all if `library` isn't loaded. */
export const inLibrary = (ids: string | null | undefined, library?: MediaFile[]) =>
  splitIds(ids).filter((id) => library?.some(({ mediaFileId }) => isSameId(mediaFileId, id)) ?? true)

/** Returns the ids of the library files, separated by commas, as requests need them. */
export const libraryIds = (media: readonly Media[]) => media.filter((file) => typeof file === 'string').join(',')

export const deviceFiles = (media: readonly Media[]) => media.filter((file) => typeof file !== 'string')

const MEGABYTE = 1_048_576

export const isValidAttachmentFile = ({ size }: LocalFile) => size <= 3.5 * MEGABYTE

/** Returns whether a device file is small enough for a message. If not, shows a dialog that says so. */
export function acceptsFile(file: LocalFile) {
  if (!isValidAttachmentFile(file)) ask('File size is greater than 3.5 MB')
  return isValidAttachmentFile(file)
}

/** Whether all files together are small enough for one message */
export const isValidateAttachmentSize = (media: readonly Media[]) =>
  media.reduce((sum, file) => sum + (typeof file === 'string' ? libraryFileSize(file) : file.size), 0) <= 10 * MEGABYTE

/** Like `isValidateAttachmentSize`, but also shows a dialog if the files are too large. */
export function acceptsFiles(media: readonly Media[]) {
  const fits = isValidateAttachmentSize(media)
  if (!fits) ask('File attachment size more then 10 MB.')
  return fits
}
