import { useEffect, useState } from 'react'
import { AppState } from 'react-native'
import { useUnsaved } from '@/app/navigation/unsaved'
import { changeJson, readJson } from '@/app/storage'
import { isSameChat, store } from '@/app/store'
import { listIn } from '@/app/values'
import { createWriting, isEmpty, type Content, type Unconfirmed, type Writing } from '@/composer/writing'
import type { ConversationId } from '@/services/records'

const PAUSE_MS = 500

type Draft = Pick<Content, 'inserted'> & { messageText: string; unconfirmed?: Unconfirmed; isHandedOver?: boolean }
type Stored = ConversationId & Draft

const listOf = listIn<Stored>

/** Saves the unsent text of each conversation on the device. */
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

/**
 * Holds the composer state of one conversation and saves its draft. There is only one per conversation, shared by all
 * screens that show it. It stays in memory when no screen does.
 */
type Owner = {
  chat: ConversationId
  writing: Writing
  /** The number of open screens that use this draft */
  screens: number
  /** Whether the draft is only what `handOver` has added, and the user hasn't seen it in the conversation yet */
  isHandedOver?: boolean
  save: () => void
  /** Resolves when the saved draft has been loaded. */
  restored: Promise<void>
}

let owners: Owner[] = []

// After signing out, screens that are still closing must not save the drafts of the last user.
store.subscribe(() => {
  if (!store.getState().user.user.tokenId) owners = []
})

function createOwner(chat: ConversationId): Owner {
  const writing = createWriting()
  let isRestored = false
  let wasSending = false
  let pause: ReturnType<typeof setTimeout>

  function save() {
    clearTimeout(pause)
    const { draft, unconfirmed } = writing.state.get()
    // Don't overwrite the saved draft with an empty text before it has been loaded.
    if (!owners.includes(owner) || !(isRestored || draft.text)) return
    const kept = unconfirmed && { ...unconfirmed, sentContent: undefined }
    void DraftStore.setDraftMessage(owner.chat, {
      messageText: draft.text,
      inserted: withoutFiles(draft.inserted),
      unconfirmed: kept,
      isHandedOver: owner.isHandedOver && owner.screens === 0,
    })
  }

  // Save typed text when the user pauses. Save at once when sending starts or ends: the system may stop the app before
  // the reply arrives, and the next start must know that the text was sent.
  writing.state.subscribe(() => {
    const { isSending } = writing.state.get()
    clearTimeout(pause)
    if (isSending || wasSending) save()
    else pause = setTimeout(save, PAUSE_MS)
    wasSending = isSending
  })

  const restored = DraftStore.getDraftMessage(chat).then((stored) => {
    isRestored = true
    owner.isHandedOver = stored?.isHandedOver
    const { draft, isSending } = writing.state.get()
    if (stored && !draft.text && !isSending)
      writing.set({
        draft: { ...draft, text: stored.messageText, inserted: stored.inserted },
        // A draft that an earlier version of the app has saved may lack members.
        unconfirmed: stored.unconfirmed && { ...stored.unconfirmed, sentPrefix: stored.unconfirmed.sentPrefix ?? '' },
      })
  })
  const owner: Owner = { chat, writing, screens: 0, save, restored }
  return owner
}

function ownerOf(chat: ConversationId) {
  const known = owners.find((owner) => isSameChat(owner.chat, chat))
  if (known) return known
  const owner = createOwner(chat)
  owners.push(owner)
  return owner
}

/** Moves the draft of a customer whose number has changed to the new number. */
export function moveDraft(from: ConversationId, customerPhoneNumber: string) {
  const moved = <T extends ConversationId>(chat: T) =>
    isSameChat(chat, from) ? { ...chat, customerPhoneNumber } : chat
  const to = moved(from)
  // Remove unused owners of both numbers if their draft is empty. It would be found first.
  owners = owners.filter(
    ({ chat, screens, writing }) =>
      screens > 0 || !isEmpty(writing.state.get().draft) || !(isSameChat(chat, from) || isSameChat(chat, to)),
  )
  for (const owner of owners) owner.chat = moved(owner.chat)
  return changeJson<Stored[]>('DRAFT_MESSAGE', (drafts) => listOf(drafts).map(moved))
}

/** Drafts are kept without their files, and so without those of a canned message. */
const withoutFiles = (inserted: Content['inserted']) => inserted && { ...inserted, media: [] }

/**
 * Called when the last screen of a conversation closes. Keeps only the draft's text, and drops its files and voice
 * note. They are kept while a text is being sent or unconfirmed, because sending it again needs them.
 */
function leave({ writing, save }: Owner) {
  const { draft, isSending, unconfirmed } = writing.state.get()
  if (!isSending) writing.endEdit()
  if (!isSending && !unconfirmed)
    writing.changeDraft({
      media: [],
      note: undefined,
      isSigned: true,
      cannedMsgId: undefined,
      inserted: withoutFiles(draft.inserted),
    })
  save()
}

/** Whether `leave` would drop something that the user has entered */
function wouldLoseInput({ writing, screens }: Owner) {
  const { draft, edit, isSending, unconfirmed } = writing.state.get()
  if (screens > 1 || isSending) return false
  return edit !== undefined || (!unconfirmed && (draft.media.length > 0 || draft.note !== undefined))
}

/**
 * Returns the composer state for a screen that shows this conversation. Warns before leaving if input would be lost.
 */
export function useDraft(chat: ConversationId): Writing {
  const [owner] = useState(() => ownerOf(chat))
  useEffect(() => visit(owner), [owner])
  useUnsaved(() => wouldLoseInput(owner))
  return owner.writing
}

/**
 * Called when the screen of a new message closes. If the message is still being sent, the composer of its conversation
 * takes it over: it shows that the message is being sent, and keeps it if that fails.
 */
export async function handOver(writing: Writing, chat: ConversationId) {
  if (!store.getState().user.user.tokenId) return
  const owner = ownerOf(chat)
  // The new message has used the conversation's composer: see `findFailed`.
  if (owner.writing === writing) return owner.save()
  if (!writing.state.get().isSending) return
  await owner.restored
  const own = () => owner.writing.state.get()
  const sent = () => writing.state.get()
  // A composer can have only one text that is being sent or unconfirmed.
  while (own().isSending || (own().unconfirmed && sent().isSending))
    await nextChange(own().isSending ? owner.writing : writing)

  owner.isHandedOver ||= isEmpty(own().draft)
  // The unconfirmed text must come first: see `sentPrefix`.
  const [first, second] = own().unconfirmed ? [own(), sent()] : [sent(), own()]
  owner.writing.set({
    isSending: sent().isSending,
    unconfirmed: first.unconfirmed,
    edit: own().edit ?? sent().edit,
    draft: {
      ...first.draft,
      text: [first.draft.text, second.draft.text].filter(Boolean).join('\n\n'),
      media: [...first.draft.media, ...second.draft.media],
      note: first.draft.note ?? second.draft.note,
    },
  })
  // `send` still uses `writing`. From now on, that changes the conversation's composer.
  Object.assign(writing, owner.writing)
}

/**
 * Finds an earlier message to these recipients that has failed after `handOver`, and that the user hasn't seen in its
 * conversation. Resolves to the conversation's composer, which has it. A new message can use that as its own.
 */
export async function findFailed(chat: ConversationId): Promise<Writing | undefined> {
  const owner = ownerOf(chat)
  await owner.restored
  const { isSending, draft } = owner.writing.state.get()
  const hasFailed = owner.isHandedOver && owner.screens === 0 && !isSending && !isEmpty(draft)
  return hasFailed ? owner.writing : undefined
}

const nextChange = ({ state }: Writing) =>
  new Promise<void>((resolve) => {
    const stop = state.subscribe(() => {
      stop()
      resolve()
    })
  })

/** Registers a screen that uses the draft. Returns a function for when the screen closes. */
function visit(owner: Owner) {
  owner.screens += 1
  const appState = AppState.addEventListener('change', owner.save)
  return () => {
    appState.remove()
    owner.screens -= 1
    owner.isHandedOver = false
    if (owner.screens === 0) leave(owner)
  }
}
