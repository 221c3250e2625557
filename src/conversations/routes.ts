import type { Loaders } from '@/app/navigation/routes'
import type { Conversation, ConversationId } from '@/services/records'
import type { ConversationFilter, FilterField } from './list/conversationFilter'

declare module '@/app/navigation/routes' {
  interface Routes {
    Messages: undefined
    Attachment: { user: Partial<ConversationId> }
    Filter: { filter: ConversationFilter; fields: FilterField[]; setFilter: (filter: ConversationFilter) => void }
    Chat: { data: ConversationId & Partial<Conversation>; from: 'dialog' | 'notification' | 'user_info' }
  }
}

export const conversationScreens = {
  Attachment: async () => (await import('./attachments/Attachment')).Attachment,
  Chat: async () => (await import('./chat/Chat')).Chat,
  Filter: async () => (await import('./list/Filter')).Filter,
} satisfies Loaders
