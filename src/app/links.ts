import { linkifyit } from 'linkify-it'

const finder = linkifyit({ fuzzyLink: true, fuzzyEmail: true })

// Hashtags and mentions lead where people expect them to.
const leadsTo = (host: string) => ({
  validate: (text: string, position: number) => /^\w+/.exec(text.slice(position))?.[0].length ?? 0,
  normalize: (link: { url: string }) => {
    link.url = `${host}${link.url.slice(1)}`
  },
})
finder.add('#', leadsTo('https://www.instagram.com/explore/tags/'))
finder.add('@', leadsTo('https://twitter.com/'))

/** Most texts hold nothing like a link, and the finder is slow to warm up. */
const sign = /\w\.\w|:\/\/|[#@]\w|mailto:/i

/** They turn letters around, so that a link would read otherwise than it leads. */
const directionMarks = /[\u061C\u200E\u200F\u202A-\u202E\u2066-\u2069]/g

/** A text cut into its links and what stands between them. */
export function linksIn(written: string): { text: string; url?: string }[] {
  const text = written.replace(directionMarks, '')
  const links = sign.test(text) && finder.match(text)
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

/** Every web address that people would recognise as one, "quillory.com" included. */
export const matchShortLink = (text: string) =>
  (finder.match(text) ?? []).filter(({ schema }) => !['mailto:', '#', '@'].includes(schema)).map((link) => link.text)
