import { useSignal } from '@/app/signal'
import { set1600CharacterMax } from '@/app/stringUtils'
import { showProblem } from '@/app/toast'
import { splitIds } from '@/app/values'
import type { LocalFile } from '@/platform/files'
import { acceptsFile, type Media } from './attachments'
import { signed } from './requests'
import { contentOf, ownSignature, type VoiceNote, type Writing } from './writing'

const LONGEST = 1600

/** How much can be typed, so that text and signature fit into one message together. */
const textLimit = (signature: string) => Math.max(1, LONGEST - signed('', signature).length)

/** What is being written, as the composer shows it: with the user's signature. */
export function useComposer(writing: Writing, { isGroup }: { isGroup: boolean }) {
  const state = useSignal(writing.state)
  const { text, media, note, isSigned } = contentOf(state)
  const offered = isGroup ? '' : ownSignature()
  const signature = isSigned ? offered : ''
  const limit = textLimit(signature)
  const edited = state.edit?.message

  return {
    text,
    media,
    note,
    limit,
    signature,
    hasSignature: offered !== '',
    isSending: state.isSending,
    edited,
    /** The files that a scheduled text got from a device. They stay with it; their addresses follow the library's. */
    keptFiles: edited?.attachmentIds ? (edited.attachmentUrls ?? []).slice(splitIds(edited.mediaFileIds).length) : [],
    canSend: Boolean(text.trim() || media.length > 0 || note || edited?.attachmentIds),
    onChangeText: (next: string) => writing.change({ text: set1600CharacterMax(next, Math.max(limit, text.length)) }),
    onChangeMedia: (next: Media[]) => writing.change({ media: next }),
    onPaste: (file: LocalFile) => acceptsFile(file) && writing.change({ media: [...writing.content().media, file] }),
    onChangeNote: (next?: VoiceNote) => writing.change({ note: next }),
    onPressCancelEdit: writing.endEdit,

    onPressSignature() {
      if (!isSigned && text.length > textLimit(offered)) showProblem('The text is too long for the signature.')
      else writing.change({ isSigned: !isSigned })
    },
  }
}

export type Composer = ReturnType<typeof useComposer>
