import { getFileType } from '@/app/stringUtils'

/** The kinds of files that texts carry, by their endings. */
export const ATTACHMENT_KINDS = [
  { kind: 'image', extensions: ['BMP', 'GIF', 'JPEG', 'JPG', 'PNG'], icon: 'file-image' },
  { kind: 'video', extensions: ['3GP', '3GPP', 'MP4', 'MPEG', 'MPG', 'WEBM', 'MOV'], icon: 'file-video' },
  { kind: 'audio', extensions: ['M4A', 'AMR', 'MP3', 'OGG'], icon: 'file-audio' },
  { kind: 'contact card', extensions: ['VCF', 'VCARD'], icon: 'address-card' },
  { kind: 'spreadsheet', extensions: ['CSV'], icon: 'file-csv' },
  { kind: 'PDF', extensions: ['PDF'], icon: 'file-pdf' },
  { kind: 'calendar', extensions: ['ICS'], icon: 'calendar-alt' },
] as const

const other = { kind: 'file', icon: 'file-alt' } as const

export const kindOf = (pathOrUrl: string) => {
  const extension = getFileType(pathOrUrl).toUpperCase()
  return ATTACHMENT_KINDS.find(({ extensions }) => (extensions as readonly string[]).includes(extension)) ?? other
}
