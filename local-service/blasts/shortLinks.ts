import { filled } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { nextId } from '../core/state'

const longLinks = new Map<string, string>()

export const shortLinkEndpoints = [
  endpoint('POST mossgate/shortenUrl.json', {
    query: { originalUrl: filled },
    answer({ query }) {
      const code = nextId().toString(36)
      longLinks.set(code, query.originalUrl)
      return { data: { shortUrl: `https://go.quillory.example/${code}` } }
    },
  }),

  endpoint('GET mossgate/expandShorten.json', {
    query: { shortcode: filled },
    answer({ query }) {
      const originalUrl = longLinks.get(query.shortcode)
      if (!originalUrl) throw new Refusal('This link is unknown.')
      return { data: { originalUrl } }
    },
  }),
]
