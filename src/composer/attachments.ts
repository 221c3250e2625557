import { ask } from '@/app/ask'
import { getFileType } from '@/app/stringUtils'
import { isSameId, splitIds } from '@/app/values'
import { libraryFileSize } from '@/calls/content'
import type { LocalFile } from '@/platform/files'
import type { MediaFile } from '@/services/mediaLibrary'

/** The kinds of files that texts carry, by their endings. */
const ATTACHMENT_KINDS = [
  { kind: 'image', extensions: ['BMP', 'GIF', 'JPEG', 'JPG', 'PNG'], icon: 'file-image' },
  { kind: 'video', extensions: ['3GP', '3GPP', 'MP4', 'MPEG', 'MPG', 'WEBM', 'MOV'], icon: 'file-video' },
  { kind: 'audio', extensions: ['M4A', 'AMR', 'MP3', 'OGG'], icon: 'file-audio' },
  { kind: 'contact card', extensions: ['VCF', 'VCARD'], icon: 'address-card' },
  { kind: 'spreadsheet', extensions: ['CSV'], icon: 'file-csv' },
  { kind: 'PDF', extensions: ['PDF'], icon: 'file-pdf' },
  { kind: 'calendar', extensions: ['ICS'], icon: 'calendar-alt' },
] as const

const other = { kind: 'file', icon: 'file-alt' } as const

/** The ending of a file's name or address. An address may go on after it, with a signature for instance. */
export const extensionOf = (nameOrUrl: string) =>
  getFileType(/^https?:/i.test(nameOrUrl) ? nameOrUrl.replace(/[?#].*/, '') : nameOrUrl)

export const kindOf = (nameOrUrl: string) => {
  const extension = extensionOf(nameOrUrl).toUpperCase()
  return ATTACHMENT_KINDS.find(({ extensions }) => (extensions as readonly string[]).includes(extension)) ?? other
}

/** A file of a message: the id of a file in the library, or a file on this device. */
export type Media = string | LocalFile

/** The files that a record names and that are still there. A library that couldn't be read takes none away. */
export const inLibrary = (ids: string | null | undefined, library?: MediaFile[]) =>
  splitIds(ids).filter((id) => library?.some(({ mediaFileId }) => isSameId(mediaFileId, id)) ?? true)

/** The library files among them, as requests name them. */
export const libraryIds = (media: readonly Media[]) => media.filter((file) => typeof file === 'string').join(',')

export const deviceFiles = (media: readonly Media[]) => media.filter((file) => typeof file !== 'string')

const MEGABYTE = 1_048_576

export const isValidAttachmentFile = ({ size }: LocalFile) => size <= 3.5 * MEGABYTE

/** Whether a file may join a conversation's message. When it may not, the person is told why. */
export function acceptsFile(file: LocalFile) {
  if (!isValidAttachmentFile(file)) ask('File size is greater than 3.5 MB')
  return isValidAttachmentFile(file)
}

/** Whether a message may go out with these files. */
export const isValidateAttachmentSize = (media: readonly Media[]) =>
  media.reduce((sum, file) => sum + (typeof file === 'string' ? libraryFileSize(file) : file.size), 0) <= 10 * MEGABYTE

/** The same, and when it may not, the person is told why. */
export function acceptsFiles(media: readonly Media[]) {
  const fits = isValidateAttachmentSize(media)
  if (!fits) ask('File attachment size more then 10 MB.')
  return fits
}
