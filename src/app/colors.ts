/** "#D85A74" → { r: 216, g: 90, b: 116 }. Returns undefined for other formats. */
export function hexToRgb(hex: string) {
  const digits = /^#?([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i.exec(hex)
  if (!digits) return undefined
  const [r = 0, g = 0, b = 0] = digits.slice(1).map((pair) => Number.parseInt(pair, 16))
  return { r, g, b }
}

/** Returns black or white, whichever is easier to read on this background. */
export function getContrastYIQ(background: string) {
  const rgb = hexToRgb(background.replace('#', '').slice(0, 6))
  return rgb && (299 * rgb.r + 587 * rgb.g + 114 * rgb.b) / 1000 >= 128 ? '#000000' : '#ffffff'
}

/** Unknown and missing orientations count as portrait. */
export const isPotrait = (orientation?: string) =>
  !orientation || ['PORTRAIT', 'PORTRAITUPSIDEDOWN', 'UNKNOWN'].includes(orientation)

const luminance = ({ r, g, b }: { r: number; g: number; b: number }) => {
  const [red = 0, green = 0, blue = 0] = [r, g, b].map((part) => {
    const share = part / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** Darkens a tag's colour until it is readable as text on a light background. Some tags are as pale as yellow. */
export function readableColor(colorCode?: string | null) {
  const hex = colorCode || '#000000'
  const rgb = hexToRgb(hex)
  if (!rgb) return hex
  let { r, g, b } = rgb
  // A contrast of 4.5:1 against the tag's own background (`paleColor`), which is slightly darker than white
  while (0.95 / (luminance({ r, g, b }) + 0.05) < 4.5) [r, g, b] = [r * 0.94, g * 0.94, b * 0.94]
  return `rgb(${Math.round(r)}, ${Math.round(g)}, ${Math.round(b)})`
}

/** A very pale version of a tag's colour, for its background. */
export function paleColor(colorCode?: string | null) {
  const rgb = hexToRgb(colorCode || '#000000')
  return rgb ? `rgba(${rgb.r}, ${rgb.g}, ${rgb.b}, 0.1)` : '#FFFFFF'
}

const avatarColors = ['#DCE3FA', '#E6DDF7', '#F7DDE6', '#FBE4D2', '#F6ECC6', '#DDF0DC', '#D3EFEC', '#D9EBF8']

/** Derives the colour from the phone number, so that a customer has the same one everywhere. */
export function avatarColor(phone = '') {
  let sum = 0
  for (const character of phone) sum = (sum * 31 + character.charCodeAt(0)) % 9973
  return avatarColors[sum % avatarColors.length]
}
