/** Cuts a text to the maximum length of a message. An emoji at the limit is removed completely, not cut in half. */
export function set1600CharacterMax(text: string, limit = 1600) {
  const end = limit || 1600
  if (text.length <= end) return text
  const cutsPair = /[\uD800-\uDBFF]/.test(text[end - 1] ?? '')
  return text.slice(0, cutsPair ? end - 1 : end)
}

export const getFileName = (path = '') => path.slice(path.lastIndexOf('/') + 1)

/** The file's extension, or its whole name if it has none */
export function getFileType(path = '') {
  const name = getFileName(path)
  return name.slice(name.lastIndexOf('.') + 1)
}

/** Returns the initials of a name's first two words. Quotes, symbols and digits are skipped. */
export const getSortName = (name = '') =>
  name
    .trim()
    .split(' ')
    .flatMap((word) => (word === '' ? '' : (/\p{L}/u.exec(word)?.[0].toUpperCase() ?? [])))
    .slice(0, 2)
    .join('')

export const replaceAllCharacters = (text: string, pattern: string, replacement: string) =>
  text.replace(new RegExp(pattern, 'g'), replacement)

export const isNumbers = (text: string) => /^[0-9\b]+$/.test(text)

export const capitalizeFirstLetter = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

export const cleanNumber = (value: unknown) => String(value).replace(/[^0-9]/g, '')

export const titleCase = (text: string) => text.toLowerCase().split(' ').map(capitalizeFirstLetter).join(' ')

export const matchLinks = (text: string) => text.match(/\bhttps?:\/\/\S*/gi) ?? []

/** Matches either side of the "@": letters, digits and "_", with single dots or dashes between them */
const emailPart = /^\w+(?:[.-]\w+)*$/

export function isEmail(text: string) {
  const [name = '', domain = '', ...more] = text.split('@')
  return more.length === 0 && emailPart.test(name) && emailPart.test(domain) && /\.\w{2,}$/.test(domain)
}
