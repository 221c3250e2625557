import type { Loaders } from '@/app/navigation/routes'
import type { ContactRecord, Conversation, ConversationId, ConversationMessage, CustomerTag } from '@/services/records'
import type { ConversationFilter, FilterField } from './list/conversationFilter'

declare module '@/app/navigation/routes' {
  interface Routes {
    Messages: undefined
    SendGroupText:
      | { forWhat: 'TAG'; data: CustomerTag }
      | { forWhat: 'CONTACT'; data: ContactRecord[]; clearContactCache?: () => void }
    Attachment: { user: Partial<ConversationId> }
    Filter: { filter: ConversationFilter; fields: FilterField[]; setFilter: (filter: ConversationFilter) => void }
    Chat: { data: ConversationId & Partial<Conversation>; from: 'dialog' | 'notification' | 'user_info' }
    NewChat:
      | { forWhat: 'FORWARD'; forwardMessage: ConversationMessage }
      | { forWhat: 'PENDING_SHARE'; contact: ContactRecord & { mobile: string } }
      | undefined
  }
}

export const conversationScreens = {
  Attachment: async () => (await import('./attachments/Attachment')).Attachment,
  Chat: async () => (await import('./chat/Chat')).Chat,
  NewChat: async () => (await import('./chat/NewChat')).NewChat,
  Filter: async () => (await import('./list/Filter')).Filter,
  SendGroupText: async () => (await import('./group/SendGroupText')).SendGroupText,
} satisfies Loaders
