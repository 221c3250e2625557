import { signal } from '@/app/signal'
import { store } from '@/app/store'
import { isOn, splitIds } from '@/app/values'
import type { ConversationMessage, Id } from '@/services/records'
import type { Media } from './attachments'
import { signed } from './requests'

export type VoiceNote = { path: string; lengthMs: number }

/** All that a message is made of while it is written */
export type Content = { text: string; media: Media[]; isSigned: boolean; cannedMsgId?: Id; note?: VoiceNote }

/** A new text that has left the device and of which the server hasn't said yet whether it took it */
export type Unconfirmed = {
  customerNumber: string
  /** As it went out, signature and all */
  body: string
  /** As it was typed, for as long as it stands untouched at the front of the composer */
  front: string
  sentAtMs: number
  /** The day on which it is due, when it was scheduled */
  dueOn?: string
  /** Earlier texts with the same words; not known when it was sent before the history had come. */
  twinIds?: string[]
  /** What went with it. Files and notes don't outlive the app's run. */
  carried?: Content
}

export type WritingState = {
  draft: Content
  /** A pending text that is being changed. The draft waits behind it. */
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
    const next = { ...draft, ...change }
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
      if (edit) set({ edit: { ...edit, content: { ...edit.content, ...change } } })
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
