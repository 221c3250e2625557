/** A file on this device. `path` doesn't reveal the file's name or type: in a browser it is a `blob:` address. */
export type LocalFile = { path: string; name: string; mime: string; /** In bytes */ size: number }

const types: Record<string, string> = {
  '3gp': 'video/3gpp',
  '3gpp': 'video/3gpp',
  amr: 'audio/amr',
  bmp: 'image/bmp',
  csv: 'text/csv',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  gif: 'image/gif',
  heic: 'image/heic',
  ics: 'text/calendar',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  json: 'application/json',
  m4a: 'audio/mp4',
  mov: 'video/quicktime',
  mp3: 'audio/mpeg',
  mp4: 'video/mp4',
  mpeg: 'video/mpeg',
  mpg: 'video/mpeg',
  ogg: 'audio/ogg',
  pdf: 'application/pdf',
  png: 'image/png',
  smil: 'application/smil',
  txt: 'text/plain',
  vcard: 'text/vcard',
  vcf: 'text/vcard',
  wav: 'audio/wav',
  webm: 'video/webm',
  webp: 'image/webp',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
}

/** The MIME type for the extension of a file name */
export function mimeOf(name: string, unknown = 'application/octet-stream') {
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  return (Object.hasOwn(types, extension) && types[extension]) || unknown
}

/** Makes a file name from outside safe: the result can't point to another folder. */
export const safeName = (name: string) =>
  name
    .replace(/[^\w .()-]/g, '_')
    .slice(-120)
    .replace(/^[. ]+/, '') || 'file'
