import { conversationEndpoints } from './conversations'
import { groupEndpoints } from './groups'
import { messageEndpoints } from './messages'
import { pendingEndpoints } from './pending'

export const conversationsArea = [...conversationEndpoints, ...messageEndpoints, ...pendingEndpoints, ...groupEndpoints]
