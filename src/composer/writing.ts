import { signal } from '@/app/signal'
import { store } from '@/app/store'
import { isOn, splitIds } from '@/app/values'
import type { ConversationMessage, Id } from '@/services/records'
import type { Media } from './attachments'
import { withSignature } from './requests'

export type VoiceNote = { path: string; lengthMs: number }

/** What the user has entered for one message */
export type Content = {
  text: string
  media: Media[]
  isSigned: boolean
  cannedMsgId?: Id
  /** How the last canned message has changed the text, and the files that it has added: see `insertCanned` */
  inserted?: { textBefore: string; textAfter: string; media: Media[] }
  note?: VoiceNote
  /** The office that sends a scheduled text. Drafts have none: the conversation's office sends them. */
  officeId?: Id
}

export const isEmpty = ({ text, media, note }: Content) => !text.trim() && media.length === 0 && !note

/** Describes a text that was sent to the server, so that it can be found among the messages of its conversation */
export type SentText = {
  customerNumber: string
  /** The message text, including the signature */
  body: string
  /** False if `body` is empty or only the signature. Such messages can't be told apart by their text. */
  hasTypedText: boolean
  fileCount: number
  sentAtMs: number
  /** For a scheduled text: the day on which the server will send it */
  dueOn?: string
  /**
   * The ids of older messages with the same text and number of files, which must not be mistaken for this one.
   * Undefined if the history wasn't loaded yet.
   */
  lookalikeIds?: string[]
}

/** A text that was sent, but that the server hasn't confirmed yet */
export type Unconfirmed = SentText & {
  /**
   * The sent text (without signature), if the composer still begins with it. `confirm` removes it from there. Empty as
   * soon as the user has changed that part of the composer's text.
   */
  sentPrefix: string
  /** What was sent. Undefined after a restart of the app, which loses files and voice notes. */
  sentContent?: Content
}

/**
 * The state of a composer. A new text goes through these steps:
 *
 * 1. Draft: the text is in `draft`. drafts.ts saves it on the device.
 * 2. Sending: `isSending` is true, and `unconfirmed` describes the text that was sent. The text stays in the composer,
 *    where the user can already type more.
 * 3. The request ends in one of three ways:
 *    - The server accepts the text: `confirm` removes it from the composer and clears `unconfirmed`.
 *    - The server refuses the text: `unconfirmed` is cleared, and the text is an ordinary draft again.
 *    - The reply is lost, so the server may or may not have the text: sendOnce.ts searches the conversation for it. If
 *      the text is there, it counts as accepted. If not, the text stays in the composer and `unconfirmed` is kept, even
 *      when the app restarts. Then there are two ways on:
 *      - The text appears in the history later: Compose.tsx calls `confirm`.
 *      - The user presses "Send" again: send.ts first searches the conversation once more. If the text is there now, only
 *        what the user has added to it is sent.
 *
 * While the user edits a scheduled text, the composer shows `edit` instead of `draft`. If that text is sent or deleted
 * meanwhile, `edit` is added to `draft`.
 */
export type WritingState = {
  draft: Content
  edit?: { message: ConversationMessage; content: Content; isChanged?: boolean }
  isSending: boolean
  unconfirmed?: Unconfirmed
}

/** Returns the user's signature, or an empty string if the user has none or has switched it off. */
export function ownSignature() {
  const { userDetail } = store.getState().user.user
  return (isOn(userDetail?.customSignatureStatus) && userDetail?.customSignature) || ''
}

/** Returns what the composer shows: the scheduled text that is being edited, or else the draft. */
export const contentOf = ({ draft, edit }: WritingState) => edit?.content ?? draft

/** Applies a change. Emptying the composer also clears `cannedMsgId`, the canned message that it was filled from. */
function changed(content: Content, change: Partial<Content>): Content {
  const next = { ...content, ...change }
  return next.text || next.media.length > 0 ? next : { ...next, cannedMsgId: undefined }
}

/**
 * Whether the composer's text still begins with the sent text after a change from `before` to `after`. If "No" was
 * sent, this is true for "No, thanks", but false for "Nothing else" pasted over the "No".
 */
function keepsPrefix(prefix: string, before: string, after: string) {
  const added = after.slice(prefix.length)
  return after.startsWith(prefix) && !(before === prefix && /\S$/.test(prefix) && /^\w./.test(added))
}

/** Returns what the user has added to a draft since it was sent. */
export const withoutSent = (draft: Content, { sentPrefix, sentContent }: Unconfirmed): Content => ({
  ...draft,
  text: sentPrefix ? draft.text.slice(sentPrefix.length).trimStart() : draft.text,
  media: draft.media.filter((file) => !sentContent?.media.includes(file)),
  cannedMsgId: draft.cannedMsgId === sentContent?.cannedMsgId ? undefined : draft.cannedMsgId,
  note: draft.note === sentContent?.note ? undefined : draft.note,
})

/** Creates the state of a composer. Sending continues when the user leaves the screen, so this isn't React state. */
export function createWriting() {
  const state = signal<WritingState>({
    draft: { text: '', media: [], isSigned: true },
    edit: undefined,
    isSending: false,
    unconfirmed: undefined,
  })
  const set = (change: Partial<WritingState>) => state.set({ ...state.get(), ...change })

  function changeDraft(change: Partial<Content>) {
    const { draft, unconfirmed } = state.get()
    const next = changed(draft, change)
    const isPrefixLost = unconfirmed && !keepsPrefix(unconfirmed.sentPrefix, draft.text, next.text)
    set({ draft: next, unconfirmed: isPrefixLost ? { ...unconfirmed, sentPrefix: '' } : unconfirmed })
  }

  return {
    state,
    set,
    changeDraft,
    /** The ids of the screens that are visible and show this composer */
    shownIn: new Set<string>(),
    content: () => contentOf(state.get()),

    /** Changes the scheduled text that is being edited, or else the draft. */
    change(change: Partial<Content>) {
      const { edit } = state.get()
      if (edit) set({ edit: { ...edit, content: changed(edit.content, change), isChanged: true } })
      else changeDraft(change)
    },

    startEdit(message: ConversationMessage) {
      if (state.get().edit?.message.messageId === message.messageId) return
      const [body, ending] = [message.messageText ?? '', withSignature('', ownSignature())]
      const isSigned = ending !== '' && body.endsWith(ending)
      const text = isSigned ? body.slice(0, -ending.length) : body
      const officeId = message.officeId || undefined
      set({ edit: { message, content: { text, isSigned, media: splitIds(message.mediaFileIds), officeId } } })
    },

    endEdit: () => set({ edit: undefined }),

    /** For a scheduled text that is gone: adds what the user has written to the draft of a new one. */
    moveEditToDraft() {
      const { draft, edit } = state.get()
      if (!edit) return
      const { text, media, note = draft.note } = edit.content
      changeDraft({
        text: [draft.text, text].filter((each) => each.trim()).join('\n\n'),
        media: [...new Set([...draft.media, ...media])],
        note,
      })
      set({ edit: undefined })
    },

    /**
     * Sets `unconfirmed` before a text is sent. Call it with undefined if the server certainly doesn't have the text.
     */
    setUnconfirmed(sentText: SentText | undefined, sentContent: Content) {
      const sentPrefix = state.get().draft.text.startsWith(sentContent.text) ? sentContent.text : ''
      set({ unconfirmed: sentText && { ...sentText, sentPrefix, sentContent } })
    },

    /** The server has the text: removes it from the composer, and keeps what the user has added since it was sent. */
    confirm() {
      const { draft, unconfirmed } = state.get()
      if (!unconfirmed) return
      set({ draft: withoutSent(draft, unconfirmed), unconfirmed: undefined })
    },
  }
}

export type Writing = ReturnType<typeof createWriting>
