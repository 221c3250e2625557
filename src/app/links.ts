import { linkifyit } from 'linkify-it'

const finder = linkifyit({ fuzzyLink: true, fuzzyEmail: true })

// Hashtags link to Instagram, and mentions to Twitter.
const linkTo = (host: string) => ({
  validate: (text: string, position: number) => /^\w+/.exec(text.slice(position))?.[0].length ?? 0,
  normalize: (link: { url: string }) => {
    link.url = `${host}${link.url.slice(1)}`
  },
})
finder.add('#', linkTo('https://www.instagram.com/explore/tags/'))
finder.add('@', linkTo('https://twitter.com/'))

/** Tests quickly whether a text may contain a link. Most don't, and `linkify-it` is slow on its first use. */
const mayBeLink = /\w\.\w|:\/\/|[#@]\w|mailto:/i

/**
 * Invisible characters that reverse the direction of text. In a link they could make the user read a different address
 * from the one that opens.
 */
const directionMarks = /[\u061C\u200E\u200F\u202A-\u202E\u2066-\u2069]/g

/** Splits a text into links and the plain text between them. */
export function linksIn(written: string): { text: string; url?: string }[] {
  const text = written.replace(directionMarks, '')
  const links = mayBeLink.test(text) && finder.match(text)
  if (!links) return [{ text: written }]
  const parts: { text: string; url?: string }[] = []
  let end = 0
  for (const link of links) {
    if (link.index > end) parts.push({ text: text.slice(end, link.index) })
    parts.push({ text: link.text, url: link.url })
    end = link.lastIndex
  }
  return end < text.length ? [...parts, { text: text.slice(end) }] : parts
}

/** Finds all web addresses in a text, also those without "https://", such as "quillory.com". */
export const matchShortLink = (text: string) =>
  (finder.match(text) ?? []).filter(({ schema }) => !['mailto:', '#', '@'].includes(schema)).map((link) => link.text)
