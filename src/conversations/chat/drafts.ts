import { changeJson, readJson } from '@/app/storage'
import { isSameChat } from '@/app/store'
import type { ConversationId } from '@/services/records'

type Draft = ConversationId & { messageText: string }

const textOf = (drafts: Draft[] | undefined, chat: ConversationId) =>
  drafts?.find((draft) => isSameChat(draft, chat))?.messageText ?? ''

/** What stands in a conversation's composer and isn't sent yet; it outlives the screen and the app's run. */
export const DraftStore = {
  getDraftMessage: async (chat: ConversationId) => textOf(await readJson('DRAFT_MESSAGE'), chat),

  setDraftMessage: ({ customerPhoneNumber, clientId }: ConversationId, change: (draft: string) => string) =>
    changeJson<Draft[]>('DRAFT_MESSAGE', (drafts = []) => {
      const chat = { customerPhoneNumber, clientId }
      const messageText = change(textOf(drafts, chat))
      const others = drafts.filter((draft) => !isSameChat(draft, chat))
      return messageText ? [...others, { ...chat, messageText }] : others
    }),
}
