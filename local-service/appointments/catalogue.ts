import { filled, flag, oneOf, optional, text, type Values } from '../core/fields'
import { Refusal } from '../core/refusals'
import { nextId } from '../core/state'
import { boolean, diaryEndpoint, id, known, listQuery, pageOf, remove } from './peer'
import { bit, type Diary, type Service } from './records'

const serviceFields = {
  name: filled,
  duration: filled,
  description: text,
  availabilities_type: oneOf('flexible', 'fixed'),
  attendants_number: filled,
  attendants_number_overrides: filled,
  display_sequence: filled,
  private: boolean,
  requires_email: boolean,
  disallow_multiple_appointments_for_email: boolean,
  id_service_categories: optional(id),
  min_attendees: filled,
  max_attendees: filled,
}

function serviceOf(diary: Diary, sent: Values<typeof serviceFields>): Omit<Service, 'id'> {
  const { id_service_categories: category, ...rest } = sent
  const numbers = [sent.duration, sent.attendants_number, sent.min_attendees, sent.max_attendees]
  if (!numbers.every((number) => /^\d+$/.test(number))) throw new Refusal('Minutes and attendees are whole numbers.')
  return {
    ...rest,
    description: sent.description || null,
    private: bit(sent.private),
    requires_email: bit(sent.requires_email),
    disallow_multiple_appointments_for_email: bit(sent.disallow_multiple_appointments_for_email),
    category_id: category ? known(diary.categories, category, 'category').id : null,
  }
}

export const catalogueEndpoints = [
  diaryEndpoint('GET api/v1/service', {
    query: { ...listQuery, available: optional(flag) },
    answer: ({ query, diary }) => ({
      data: pageOf(diary.services, query, ({ name }) => name, { refusesPastEnd: true }),
    }),
  }),

  diaryEndpoint('POST api/v1/service', {
    body: serviceFields,
    answer({ body, diary }) {
      diary.services.push({ id: String(nextId()), ...serviceOf(diary, body) })
      return { message: 'Service added successfully.' }
    },
  }),

  diaryEndpoint('PUT api/v1/service', {
    body: { id, ...serviceFields },
    answer({ body, diary }) {
      Object.assign(known(diary.services, body.id, 'service'), serviceOf(diary, body))
      return { message: 'Service updated successfully.' }
    },
  }),

  diaryEndpoint('DELETE api/v1/service', {
    body: { id },
    answer({ body, diary }) {
      remove(diary.services, body.id, 'service')
      for (const provider of diary.providers) provider.services = provider.services.filter((one) => one !== body.id)
      return { message: 'Service deleted successfully.' }
    },
  }),

  diaryEndpoint('GET api/v1/service_category', {
    query: listQuery,
    answer: ({ query, diary }) => ({
      data: pageOf(diary.categories, query, ({ name }) => name, { refusesPastEnd: true }),
    }),
  }),

  diaryEndpoint('POST api/v1/service_category', {
    body: { name: filled, description: text },
    answer({ body, diary }) {
      diary.categories.push({ id: String(nextId()), name: body.name, description: body.description || null })
      return { message: 'Category added successfully.' }
    },
  }),

  diaryEndpoint('PUT api/v1/service_category', {
    body: { id, name: filled, description: optional(text) },
    answer({ body, diary }) {
      Object.assign(known(diary.categories, body.id, 'category'), { ...body, description: body.description ?? null })
      return { message: 'Category updated successfully.' }
    },
  }),

  diaryEndpoint('DELETE api/v1/service_category', {
    body: { id },
    answer({ body, diary }) {
      remove(diary.categories, body.id, 'category')
      for (const service of diary.services) if (service.category_id === body.id) service.category_id = null
      return { message: 'Category deleted successfully.' }
    },
  }),
]
