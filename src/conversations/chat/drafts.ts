import { useEffect, useState } from 'react'
import { AppState } from 'react-native'
import { useUnsaved } from '@/app/navigation/unsaved'
import { changeJson, readJson } from '@/app/storage'
import { isSameChat, store } from '@/app/store'
import { listIn } from '@/app/values'
import { createWriting, type Unconfirmed, type Writing } from '@/composer/writing'
import type { ConversationId } from '@/services/records'

const PAUSE_MS = 500

type Draft = { messageText: string; unconfirmed?: Unconfirmed }
type Stored = ConversationId & Draft

const listOf = listIn<Stored>

/** What stands in a conversation's composer and isn't sent yet; it outlives the screen and the app's run. */
export const DraftStore = {
  getDraftMessage: async (chat: ConversationId): Promise<Draft | undefined> =>
    listOf(await readJson<Stored[]>('DRAFT_MESSAGE')).find((draft) => isSameChat(draft, chat)),

  setDraftMessage: ({ customerPhoneNumber, clientId }: ConversationId, draft: Draft) =>
    changeJson<Stored[]>('DRAFT_MESSAGE', (drafts) => {
      const chat = { customerPhoneNumber, clientId }
      const others = listOf(drafts).filter((other) => !isSameChat(other, chat))
      return draft.messageText ? [...others, { ...chat, ...draft }] : others
    }),
}

/** The one owner of a conversation's draft, however many screens show the conversation, and also when none does. */
type Owner = { chat: ConversationId; writing: Writing; screens: number; save: () => void }

let owners: Owner[] = []

// Whatever the last user's screens still do with their drafts is written nowhere.
store.subscribe(() => {
  if (!store.getState().user.user.tokenId) owners = []
})

function createOwner(chat: ConversationId): Owner {
  const writing = createWriting()
  const owner = { chat, writing, screens: 0, save }
  let isRestored = false
  let wasSending = false
  let pause: ReturnType<typeof setTimeout>

  function save() {
    clearTimeout(pause)
    const { draft, unconfirmed } = writing.state.get()
    // An empty text means nothing until the draft has been read.
    if (!owners.includes(owner) || !(isRestored || draft.text)) return
    const kept = unconfirmed && { ...unconfirmed, sentContent: undefined }
    void DraftStore.setDraftMessage(owner.chat, { messageText: draft.text, unconfirmed: kept })
  }

  // Typing is kept when it pauses. That a text has left must be known at once: the app may end before the reply.
  writing.state.subscribe(() => {
    const { isSending } = writing.state.get()
    clearTimeout(pause)
    if (isSending || wasSending) save()
    else pause = setTimeout(save, PAUSE_MS)
    wasSending = isSending
  })

  void DraftStore.getDraftMessage(chat).then((stored) => {
    isRestored = true
    const { draft, isSending } = writing.state.get()
    if (stored && !draft.text && !isSending)
      writing.set({ draft: { ...draft, text: stored.messageText }, unconfirmed: stored.unconfirmed })
  })
  return owner
}

function ownerOf(chat: ConversationId) {
  const known = owners.find((owner) => isSameChat(owner.chat, chat))
  if (known) return known
  const owner = createOwner(chat)
  owners.push(owner)
  return owner
}

/** A customer's draft follows them to their new number. */
export function moveDraft(from: ConversationId, customerPhoneNumber: string) {
  const moved = <T extends ConversationId>(chat: T) =>
    isSameChat(chat, from) ? { ...chat, customerPhoneNumber } : chat
  const to = moved(from)
  // One that is left from a visit to the new number would hide the draft.
  owners = owners.filter(({ chat, screens }) => screens > 0 || isSameChat(chat, from) || !isSameChat(chat, to))
  for (const owner of owners) owner.chat = moved(owner.chat)
  return changeJson<Stored[]>('DRAFT_MESSAGE', (drafts) => listOf(drafts).map(moved))
}

/** Only the text waits for the next visit, unless a send that may yet fail needs the rest. */
function leave({ writing, save }: Owner) {
  const { isSending, unconfirmed } = writing.state.get()
  if (!isSending) writing.endEdit()
  if (!isSending && !unconfirmed)
    writing.changeDraft({ media: [], note: undefined, isSigned: true, cannedMsgId: undefined })
  save()
}

/** What `leave` would drop */
function isAtStake({ writing, screens }: Owner) {
  const { draft, edit, isSending, unconfirmed } = writing.state.get()
  if (screens > 1 || isSending) return false
  return edit !== undefined || (!unconfirmed && (draft.media.length > 0 || draft.note !== undefined))
}

/** What is being written in the calling screen's one conversation. */
export function useDraft(chat: ConversationId): Writing {
  const [owner] = useState(() => ownerOf(chat))
  useEffect(() => visit(owner), [owner])
  useUnsaved(() => isAtStake(owner))
  return owner.writing
}

function visit(owner: Owner) {
  owner.screens += 1
  const appState = AppState.addEventListener('change', owner.save)
  return () => {
    appState.remove()
    owner.screens -= 1
    if (owner.screens === 0) leave(owner)
  }
}
