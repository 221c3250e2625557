import { oneOf, optional, tokenId } from '../core/fields'
import { diaryEndpoint, id, record } from './peer'

const name = oneOf('calendar_view')

export const settingEndpoints = [
  diaryEndpoint('GET api/v1/setting', {
    query: { tokenId: optional(tokenId) },
    answer: ({ diary, client: { id: client_id } }) => ({
      data: {
        client_id,
        system_settings: [...diary.settings, ['appointment_statuses', diary.statuses]].map(([key, value]) => ({
          name: key,
          value,
          client_id,
        })),
        user_settings: {},
      },
    }),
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
