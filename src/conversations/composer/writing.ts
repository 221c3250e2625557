import { signal } from '@/app/signal'
import { store } from '@/app/store'
import { isOn, splitIds } from '@/app/values'
import type { ConversationMessage, Id } from '@/services/records'
import type { Media } from './attachments'
import { signed } from './requests'

export type VoiceNote = { path: string; lengthMs: number }

/** All that a message is made of while it is written */
export type Content = { text: string; media: Media[]; isSigned: boolean; cannedMsgId?: Id; note?: VoiceNote }

/** A text that has left the device, with what is needed to find it among the messages of its conversation */
export type SentText = {
  customerNumber: string
  /** With the signature */
  body: string
  /** Whether the user has typed any words */
  hasWords: boolean
  fileCount: number
  sentAtMs: number
  /** The day on which it is due, when it was scheduled */
  dueOn?: string
  /** The earlier messages that look the same. Undefined when the history hadn't been loaded. */
  twinIds?: string[]
}

export type Unconfirmed = SentText & {
  /** The text as it was typed, for as long as the composer still begins with it */
  front: string
  /** What was sent. It is gone after a restart of the app, as the files and the voice note are. */
  carried?: Content
}

/**
 * What is being written to a customer or a group. A new text goes through these states:
 *
 * 1. Draft: `draft` holds it, and drafts.ts stores its words.
 * 2. Being sent: `isSending` is true, and `unconfirmed` notes what has left the device. The text stays in the composer,
 *    where the user can already add to it.
 * 3. Then one of these:
 *    - The server has it: `confirm` takes it out of the composer and drops the note.
 *    - The server has refused it: the note is dropped, and the text is a draft again.
 *    - The reply was lost: sendOnce.ts looks for the text in the conversation. If it is there, the server has it. Else the
 *      text stays in the composer and the note is kept, also over a restart of the app. It is confirmed as soon as the
 *      history shows the text (Compose.tsx). If the user presses "Send" before that, it is looked for once more and only
 *      then sent again.
 *
 * A scheduled text that is being changed is in `edit`, and covers the draft until the change is saved or cancelled.
 */
export type WritingState = {
  draft: Content
  edit?: { message: ConversationMessage; content: Content }
  isSending: boolean
  unconfirmed?: Unconfirmed
}

/** The user's signature; empty when they have none. */
export function ownSignature() {
  const { userDetail } = store.getState().user.user
  return (isOn(userDetail?.customSignatureStatus) && userDetail?.customSignature) || ''
}

export const contentOf = ({ draft, edit }: WritingState) => edit?.content ?? draft

/** A composer that has been emptied no longer holds the template it was filled from. */
function changed(content: Content, change: Partial<Content>): Content {
  const next = { ...content, ...change }
  return next.text || next.media.length > 0 ? next : { ...next, cannedMsgId: undefined }
}

/** "No" stands at the front of "No, thanks", but not of a "Nothing else" that took its place in one go. */
function staysAtFront(front: string, before: string, after: string) {
  const added = after.slice(front.length)
  return after.startsWith(front) && !(before === front && /\S$/.test(front) && /^\w./.test(added))
}

/** What is being written to somebody. It belongs to no screen: a send goes on when its screen has been left. */
export function createWriting() {
  const state = signal<WritingState>({ draft: { text: '', media: [], isSigned: true }, isSending: false })
  const set = (change: Partial<WritingState>) => state.set({ ...state.get(), ...change })

  function changeDraft(change: Partial<Content>) {
    const { draft, unconfirmed } = state.get()
    const next = changed(draft, change)
    const isTouched = unconfirmed && !staysAtFront(unconfirmed.front, draft.text, next.text)
    set({ draft: next, unconfirmed: isTouched ? { ...unconfirmed, front: '' } : unconfirmed })
  }

  return {
    state,
    set,
    changeDraft,
    /** The screens that show it to the user right now */
    shownIn: new Set<string>(),
    content: () => contentOf(state.get()),

    /** Changes what the composer shows, be it the draft or an edit. */
    change(change: Partial<Content>) {
      const { edit } = state.get()
      if (edit) set({ edit: { ...edit, content: changed(edit.content, change) } })
      else changeDraft(change)
    },

    startEdit(message: ConversationMessage) {
      if (state.get().edit?.message.messageId === message.messageId) return
      const [body, ending] = [message.messageText ?? '', signed('', ownSignature())]
      const isSigned = ending !== '' && body.endsWith(ending)
      const text = isSigned ? body.slice(0, -ending.length) : body
      set({ edit: { message, content: { text, isSigned, media: splitIds(message.mediaFileIds) } } })
    },

    endEdit: () => set({ edit: undefined }),

    /** Notes that `sent` is on its way. Without a note, the server is known not to have it. */
    setUnconfirmed(note: SentText | undefined, sent: Content) {
      const front = state.get().draft.text.startsWith(sent.text) ? sent.text : ''
      set({ unconfirmed: note && { ...note, front, carried: sent } })
    },

    /** The server has the unconfirmed text. What was added to the composer since it left stays. */
    confirm() {
      const { draft, unconfirmed } = state.get()
      if (!unconfirmed) return
      const { front, carried } = unconfirmed
      const rest = {
        ...draft,
        text: front ? draft.text.slice(front.length).trimStart() : draft.text,
        media: draft.media.filter((file) => !carried?.media.includes(file)),
        cannedMsgId: draft.cannedMsgId === carried?.cannedMsgId ? undefined : draft.cannedMsgId,
        note: draft.note === carried?.note ? undefined : draft.note,
      }
      set({ draft: rest, unconfirmed: undefined })
    },
  }
}

export type Writing = ReturnType<typeof createWriting>
