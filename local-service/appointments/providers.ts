import { filled, listOf, record, text } from '../core/fields'
import { boolean, diaryEndpoint, id, known, listQuery, pageOf } from './peer'
import { bit, type Provider, type Secretary } from './records'

const wordsOf = ({ first_name, last_name, email }: Provider | Secretary) => `${first_name} ${last_name} ${email}`

export const providerEndpoints = [
  diaryEndpoint('GET api/v1/provider', {
    query: listQuery,
    answer: ({ query, diary }) => ({ data: pageOf(diary.providers, query, wordsOf) }),
  }),

  diaryEndpoint('PUT api/v1/provider', {
    body: {
      id,
      display_sequence: filled,
      settings: record({ username: text, notifications: boolean, timezone: filled, color: filled, working_plan: text }),
      services: listOf(id),
      providers: listOf(id),
    },
    answer({ body, diary }) {
      const settings = { ...body.settings, notifications: bit(body.settings.notifications) }
      Object.assign(known(diary.providers, body.id, 'provider'), body, { settings })
      return { message: 'Provider updated successfully.' }
    },
  }),

  diaryEndpoint('GET api/v1/secretory', {
    query: listQuery,
    answer: ({ query, diary }) => ({ data: pageOf(diary.secretaries, query, wordsOf) }),
  }),

  diaryEndpoint('PUT api/v1/secretory', {
    body: { secretory_id: id, notifications: boolean, provider_ids: listOf(id) },
    answer({ body, diary }) {
      const secretary = known(diary.secretaries, body.secretory_id, 'secretary')
      secretary.settings.notifications = bit(body.notifications)
      secretary.providers = body.provider_ids
      return { message: 'Secretary updated successfully.' }
    },
  }),
]
