import { optional, text, tokenId, whole } from '../core/fields'
import type { Field, Fields, NoFields, Values } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import type { Client } from '../core/state'
import { diaryOf } from './diary'
import type { Diary } from './records'

type MainForm<Query extends Fields, Body extends Fields> = Parameters<typeof endpoint<Query, Body>>[1]
type MainCall<Query extends Fields, Body extends Fields> = Parameters<MainForm<Query, Body>['answer']>[0]
type Call<Query extends Fields, Body extends Fields> = Pick<
  MainCall<Query, Body>,
  'query' | 'body' | 'files' | 'origin' | 'context' | 'user'
> & { client: Client; diary: Diary }

/**
 * An endpoint of the appointment server. Unlike in the main server's replies, `status` is a boolean. Requests name no
 * account, so they concern the first one that the session works on.
 */
export const diaryEndpoint = <Query extends Fields = NoFields, Body extends Fields = NoFields>(
  route: Parameters<typeof endpoint>[0],
  form: Omit<MainForm<Query, Body>, 'answer'> & { answer: (call: Call<Query, Body>) => object | Promise<object> },
) =>
  endpoint<Query, Body>(route, {
    ...form,
    async answer({ query, body, files, origin, context, user, clients: [client] }) {
      if (!client) throw new WrongRequest('This user works on no account.')
      if (!context.req.header('Content-Type')) throw new WrongRequest('The header Content-Type is missing.')
      try {
        const reply = await form.answer({ query, body, files, origin, context, user, client, diary: diaryOf(client) })
        return reply instanceof Response ? reply : { status: true, ...reply }
      } catch (error) {
        if (error instanceof Refusal) return { status: false, message: error.message }
        throw error
      }
    },
  })

/** An id, sent as a string or a number */
export const id: Field<string> = { is: 'an id', read: (value) => whole.read(value)?.toString() }

export const boolean: Field<boolean> = {
  is: 'the boolean true or false',
  read: (value) => (typeof value === 'boolean' ? value : undefined),
}

export const dateTime: Field<string> = {
  is: 'a time like 2026-03-07 14:30:00',
  read: (value) => (/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(String(value)) ? String(value) : undefined),
}

export const listQuery = { tokenId, search: optional(text), page: optional(whole), limit: optional(whole) }

/**
 * The rows that match the search, or one page of them if `limit` is given. A page past the end is empty, or an error if
 * `refusesPastEnd` is set: the real server's lists differ in this.
 */
export function pageOf<Row>(
  rows: Row[],
  query: Partial<Values<typeof listQuery>>,
  wordsOf: (row: Row) => string,
  { refusesPastEnd = false } = {},
) {
  const { search = '', page = 1, limit = rows.length } = query
  const found = rows.filter((row) => wordsOf(row).toLowerCase().includes(search.toLowerCase()))
  const first = (page - 1) * limit
  if (refusesPastEnd && page > 1 && first >= found.length) throw new Refusal('There are no more entries.')
  return found.slice(first, first + limit)
}

export function known<Row extends { id: string }>(rows: Row[], wanted: string, what: string) {
  const row = rows.find((one) => one.id === wanted)
  if (!row) throw new Refusal(`This ${what} no longer exists.`)
  return row
}

export const remove = <Row extends { id: string }>(rows: Row[], wanted: string, what: string) =>
  void rows.splice(rows.indexOf(known(rows, wanted, what)), 1)
