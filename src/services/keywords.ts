import type { Id, Sparse } from './records'
import { dataList, get, post, unconfirmedWarning } from './send'

/**
 * A keyword that customers text to the account's short code. Those who do are added to the contact list and get the
 * tag.
 */
export type ShortCodeKeyword = { id: Id } & Sparse<{
  keyword: string
  listShortName: string
  tagDetails: Sparse<{ id: Id; tagName: string; colorCode: string }>
}>

/** The tag and the contact list of a keyword; '' means none. */
type Ties = { tagId: string; listShortName: string }

export const getKeywordLimit = () =>
  get('getKeywordLimitForClient', {}, { data: (reply: { data?: number | string | null }) => Number(reply.data) || 0 })

export const getAllShortCodeKeyword = () =>
  get('getAllShortCodeKeywordsForClient', {}, { data: dataList<ShortCodeKeyword> })

export const createShortCodeKeyword = (fields: Ties & { shortCodeKeyword: string }) =>
  post('createShortCodeKeywords', fields, { onceOnly: unconfirmedWarning('keyword', 'your keywords') })

export const updateShortCodeKeyword = (fields: Ties & { keyword: string; keywordId: Id }) =>
  post('updateShortCodeKeywordMapping', fields)

export const deleteShortCodeKeyword = (keywordId: Id) => post('deleteShortCodeKeyword', { keywordId })
