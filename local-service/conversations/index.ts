import { attachmentEndpoints } from './attachments'
import { conversationEndpoints } from './conversations'
import { groupEndpoints } from './groups'
import { messageEndpoints } from './messages'
import { pendingEndpoints } from './pending'

export const conversationsArea = [
  ...attachmentEndpoints,
  ...conversationEndpoints,
  ...messageEndpoints,
  ...pendingEndpoints,
  ...groupEndpoints,
]
