import { contactLists } from '../contacts/contactLists'
import { filled, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { perClient } from '../core/perClient'
import { Refusal } from '../core/refusals'
import { accountOf, nextId, type Client, type Tag } from '../core/state'
import { harborLaneId } from '../session/sample'

export interface Keyword {
  id: number
  keyword: string
  listShortName: string
  tag?: Tag
}

const allotment = 2

export const keywordsOf = perClient((client): Keyword[] =>
  client.id === harborLaneId
    ? [{ id: 61, keyword: 'TAXTIME', listShortName: '', tag: client.tags.find(({ name }) => name === 'New client') }]
    : [],
)

function keywordWith(client: Client, id: number) {
  const known = keywordsOf(client).find((each) => each.id === id)
  if (!known) throw new Refusal('This keyword no longer exists.')
  return known
}

const ties = { tagId: text, listShortName: text }

/** Checks a new or changed keyword. A changed one is passed as `own`, so that it may keep its word. */
function checked(client: Client, keyword: string, sent: Record<keyof typeof ties, string>, own?: Keyword) {
  const { tagId, listShortName } = sent
  if (keywordsOf(client).some((other) => other !== own && other.keyword.toLowerCase() === keyword.toLowerCase()))
    throw new Refusal('This keyword is already taken.')
  const tag = client.tags.find(({ id }) => String(id) === tagId)
  if (tagId && !tag) throw new Refusal('This tag no longer exists.')
  if (listShortName && !contactLists.some(({ shortName }) => shortName === listShortName))
    throw new Refusal('This contact list no longer exists.')
  return { keyword, listShortName, tag }
}

export const keywordEndpoints = [
  endpoint('GET mossgate/getKeywordLimitForClient.json', { query: { tokenId }, answer: () => ({ data: allotment }) }),

  endpoint('GET mossgate/getAllShortCodeKeywordsForClient.json', {
    query: { tokenId },
    answer({ clients }) {
      const data = keywordsOf(accountOf(clients)).map(({ id, keyword, listShortName, tag }) => ({
        id,
        keyword,
        listShortName: listShortName || null,
        tagDetails: tag ? { id: tag.id, tagName: tag.name, colorCode: tag.color } : null,
      }))
      return { data: data.length ? data : null }
    },
  }),

  endpoint('POST mossgate/createShortCodeKeywords.json', {
    query: { tokenId, shortCodeKeyword: filled, ...ties },
    answer({ clients, query }) {
      const client = accountOf(clients)
      if (keywordsOf(client).length >= allotment) throw new Refusal('All of your keywords are in use.')
      keywordsOf(client).push({ id: nextId(), ...checked(client, query.shortCodeKeyword, query) })
      return {}
    },
  }),

  endpoint('POST mossgate/updateShortCodeKeywordMapping.json', {
    query: { tokenId, keyword: filled, ...ties, keywordId: whole },
    answer({ clients, query }) {
      const client = accountOf(clients)
      const own = keywordWith(client, query.keywordId)
      Object.assign(own, checked(client, query.keyword, query, own))
      return {}
    },
  }),

  endpoint('POST mossgate/deleteShortCodeKeyword.json', {
    query: { tokenId, keywordId: whole },
    answer({ clients, query }) {
      const client = accountOf(clients)
      const keywords = keywordsOf(client)
      keywords.splice(keywords.indexOf(keywordWith(client, query.keywordId)), 1)
      return {}
    },
  }),
]
