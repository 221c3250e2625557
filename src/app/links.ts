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

/** A text cut into its links and what stands between them. */
export function linksIn(text: string): { text: string; url?: string }[] {
  if (!sign.test(text)) return [{ text }]
  const parts: { text: string; url?: string }[] = []
  let end = 0
  for (const link of finder.match(text) ?? []) {
    if (link.index > end) parts.push({ text: text.slice(end, link.index) })
    parts.push({ text: link.text, url: link.url })
    end = link.lastIndex
  }
  return end < text.length ? [...parts, { text: text.slice(end) }] : parts
}
