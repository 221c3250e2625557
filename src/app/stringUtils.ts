/** Cuts a text to the longest that one message holds. An emoji at the edge goes whole. */
export function set1600CharacterMax(text: string, limit = 1600) {
  const end = limit || 1600
  if (text.length <= end) return text
  const cutsPair = /[\uD800-\uDBFF]/.test(text[end - 1] ?? '')
  return text.slice(0, cutsPair ? end - 1 : end)
}

export const getFileName = (path = '') => path.slice(path.lastIndexOf('/') + 1)

/** What follows the last full stop of the file's name; the whole name when it has none. */
export function getFileType(path = '') {
  const name = getFileName(path)
  return name.slice(name.lastIndexOf('.') + 1)
}

/** Initials: the first letters of a name's first two words. Quotes, signs and digits are no letters. */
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

/** Letters, digits and "_", joined by single dots or dashes, on both sides of the @; an ending of two or more. */
const words = /^\w+(?:[.-]\w+)*$/

export function isEmail(text: string) {
  const [name = '', domain = '', ...more] = text.split('@')
  return more.length === 0 && words.test(name) && words.test(domain) && /\.\w{2,}$/.test(domain)
}
