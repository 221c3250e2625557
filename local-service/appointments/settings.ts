import { anything, filled, listOf, oneOf, optional, record, text, tokenId, type Field } from '../core/fields'
import { Refusal, WrongRequest } from '../core/refusals'
import type { Client } from '../core/state'
import { keepUpload } from '../core/uploads'
import { boolean, diaryEndpoint, id } from './peer'

const name = oneOf('calendar_view')

const STATUSES = 'appointment_statuses'

/** An email domain whose DMARC policy doesn't allow others to send its emails */
const STRICT_DOMAIN = 'strict.example'

const statuses = listOf(record({ name: text, published: boolean }))

const overrides: Field<unknown> = {
  is: 'the JSON text of a list of overrides',
  read(value) {
    try {
      const sent: unknown = JSON.parse(text.read(value) ?? '')
      return listOf(record({ provider_id: id, service_id: id, confirmation_text: text })).read(sent) && sent
    } catch {
      return undefined
    }
  },
}

/** The settings that have a fixed form. All others can be any string. */
const forms = new Map<string, Field<unknown>>([
  [STATUSES, statuses],
  ['appointment_confirmation_text_overrides', overrides],
  ['customer_notifications', oneOf('1', '0')],
  ['require_captcha', oneOf('1', '0')],
  ['booking_page', oneOf('classic', 'time_zone_enhanced')],
  ['company_logo', { is: 'uploaded', read: () => undefined }],
])

function checkedValue(setting: string, sent: unknown) {
  const form = forms.get(setting) ?? text
  const value = form.read(sent)
  if (value === undefined) throw new WrongRequest(`${setting} must be ${form.is}.`)
  return value
}

function assertOwn(client: Client, named?: string) {
  if (named !== client.id) throw new Refusal('These settings don’t belong to your account.')
}

export const settingEndpoints = [
  diaryEndpoint('GET api/v1/setting', {
    query: { tokenId: optional(tokenId) },
    answer: ({ diary, client: { id: client_id } }) => ({
      data: {
        client_id,
        // A business that hasn't set up its booking site has no settings at all.
        system_settings: [...diary.settings, ...(diary.statuses.length > 0 ? [[STATUSES, diary.statuses]] : [])].map(
          ([key, value]) => ({ name: key, value, client_id }),
        ),
        user_settings: {},
      },
    }),
  }),

  diaryEndpoint('POST api/v1/setting', {
    body: {
      type: oneOf('SETTINGS_SYSTEM'),
      settings: listOf(record({ name: filled, value: anything, client_id: optional(id) })),
    },
    answer({ body, client, diary }) {
      for (const { client_id } of body.settings) assertOwn(client, client_id)
      const sent = new Map(body.settings.map((one) => [one.name, checkedValue(one.name, one.value)]))
      diary.statuses = statuses.read(sent.get(STATUSES)) ?? diary.statuses
      sent.delete(STATUSES)
      diary.settings = new Map([...diary.settings, ...sent])
      return { message: 'Settings saved successfully.' }
    },
  }),

  diaryEndpoint('POST appt/index.php/api/domain/get-dmarc-policy', {
    body: { email: filled },
    answer({ body }) {
      const [, domain] = body.email.toLowerCase().split('@')
      if (!domain) throw new Refusal('The company email is no email address.')
      if (domain === STRICT_DOMAIN) throw new Refusal(`The DMARC policy of ${domain} doesn’t let us send its emails.`)
      return { message: 'The domain may be used.' }
    },
  }),

  diaryEndpoint('POST appt/index.php/api/v1/setting/upload-logo', {
    files: /^company_logo$/,
    body: { client_id: optional(id) },
    async answer({ body, files: [logo], origin, client, diary }) {
      assertOwn(client, body.client_id)
      if (!logo?.type.startsWith('image/')) throw new Refusal('The logo must be a picture.')
      diary.settings.set('company_logo', origin + (await keepUpload(logo)))
      return { message: 'Logo uploaded successfully.' }
    },
  }),

  diaryEndpoint('GET api/v1/setting/config', {
    query: { tokenId, name },
    answer: ({ diary, user }) => ({ data: diary.views.get(user.username) ?? null }),
  }),

  diaryEndpoint('POST api/v1/setting/config', {
    body: {
      tokenId,
      name,
      value: record({ filterItem: optional(id), filterType: oneOf('provider', 'service'), name: oneOf('agendaWeek') }),
    },
    answer({ body, diary, user }) {
      diary.views.set(user.username, body.value)
      return {}
    },
  }),
]
