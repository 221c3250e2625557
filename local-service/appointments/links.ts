import { filled, oneOf, optional, text, type Values } from '../core/fields'
import { Refusal } from '../core/refusals'
import { nextId } from '../core/state'
import { diaryEndpoint, id, known, pageOf, remove } from './peer'
import { addressOf, languages, type Diary, type Link } from './records'

const linkFields = { id_users_provider: id, id_services: id, language: oneOf(...languages), identifier: filled }

function linkOf(diary: Diary, sent: Values<typeof linkFields> & { id: string }): Link {
  if (diary.links.some((other) => other.id !== sent.id && other.identifier === sent.identifier))
    throw new Refusal('Another link already has this identifier.')
  return {
    ...sent,
    service_name: sent.id_services === '0' ? '' : known(diary.services, sent.id_services, 'service').name,
    booking_link: addressOf(known(diary.providers, sent.id_users_provider, 'provider'), sent.identifier),
  }
}

export const linkEndpoints = [
  diaryEndpoint('GET api/v1/link', {
    query: { search: optional(text) },
    answer: ({ query, diary }) => ({
      data: pageOf(diary.links, query, (link) => `${link.identifier} ${link.service_name}`),
    }),
  }),

  diaryEndpoint('POST api/v1/link', {
    body: linkFields,
    answer({ body, diary }) {
      diary.links.push(linkOf(diary, { id: String(nextId()), ...body }))
      return { message: 'Link added successfully.' }
    },
  }),

  diaryEndpoint('PUT api/v1/link', {
    body: { id, ...linkFields },
    answer({ body, diary }) {
      Object.assign(known(diary.links, body.id, 'link'), linkOf(diary, body))
      return { message: 'Link updated successfully.' }
    },
  }),

  diaryEndpoint('DELETE api/v1/link', {
    body: { id },
    answer({ body, diary }) {
      remove(diary.links, body.id, 'link')
      return { message: 'Link deleted successfully.' }
    },
  }),
]
