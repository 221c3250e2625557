/** A file on this device. `path` only says where it is: in a browser it tells nothing of the file's name or kind. */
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

/** The type of a file by the ending of its name. */
export function mimeOf(name: string, unknown = 'application/octet-stream') {
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  return (Object.hasOwn(types, extension) && types[extension]) || unknown
}

/** A name from outside, made into one that can't lead out of the folder it is put in. */
export const safeName = (name: string) =>
  name
    .replace(/[^\w .()-]/g, '_')
    .slice(-120)
    .replace(/^[. ]+/, '') || 'file'
