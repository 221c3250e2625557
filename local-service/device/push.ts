import { filled, ids, optional, text, tokenId } from '../core/fields'
import { endpoint } from '../core/http'

export const pushEndpoints = [
  endpoint('POST mossgate/push/subscribe.json', {
    query: {
      tokenId,
      deviceToken: filled,
      deviceModel: text,
      deviceOS: text,
      appVersion: text,
      loginForClient: optional(ids),
      clientIds: optional(ids),
    },
    answer({ query, user }) {
      user.pushDevices.add(query.deviceToken)
      return {}
    },
  }),

  endpoint('DELETE mossgate/push/unsubscribe.json', {
    query: { tokenId, deviceToken: filled, appVersion: optional(text), clientIds: optional(ids) },
    answer({ query, user }) {
      user.pushDevices.delete(query.deviceToken)
      return {}
    },
  }),

  endpoint('POST mossgate/syncNotificationSoundForUser.json', {
    query: { tokenId, soundName: text },
    answer({ query, user }) {
      user.notificationSound = query.soundName
      return {}
    },
  }),
]
