import { conversationEndpoints } from './conversations'
import { messageEndpoints } from './messages'

export const conversationsArea = [...conversationEndpoints, ...messageEndpoints]
