import { useSignal } from '@/app/signal'
import { set1600CharacterMax } from '@/app/stringUtils'
import { showProblem } from '@/app/toast'
import { splitIds } from '@/app/values'
import type { LocalFile } from '@/platform/files'
import { acceptsFile, type Media } from './attachments'
import { withSignature } from './requests'
import { contentOf, ownSignature, type VoiceNote, type Writing } from './writing'

const LONGEST = 1600

/** The maximum length of the typed text, so that it fits into one message together with the signature */
const textLimit = (signature: string) => Math.max(1, LONGEST - withSignature('', signature).length)

/** The state of a composer for `ChatInput`, with its event handlers */
export function useComposer(writing: Writing, { isGroup }: { isGroup: boolean }) {
  const state = useSignal(writing.state)
  const { text, media, note, isSigned } = contentOf(state)
  // Group texts have no signature.
  const availableSignature = isGroup ? '' : ownSignature()
  const signature = isSigned ? availableSignature : ''
  const limit = textLimit(signature)
  const edited = state.edit?.message

  return {
    text,
    media,
    note,
    limit,
    signature,
    hasSignature: availableSignature !== '',
    isSending: state.isSending,
    edited,
    /**
     * The URLs of the device files of the scheduled text that is being edited. They can't be removed from it. The
     * server lists them after the library files.
     */
    keptFiles: edited?.attachmentIds ? (edited.attachmentUrls ?? []).slice(splitIds(edited.mediaFileIds).length) : [],
    canSend: Boolean(text.trim() || media.length > 0 || note || edited?.attachmentIds),
    onChangeText: (next: string) => writing.change({ text: set1600CharacterMax(next, Math.max(limit, text.length)) }),
    onChangeMedia: (next: Media[]) => writing.change({ media: next }),
    onPaste: (file: LocalFile) => acceptsFile(file) && writing.change({ media: [...writing.content().media, file] }),
    onChangeNote: (next?: VoiceNote) => writing.change({ note: next }),
    onPressCancelEdit: writing.endEdit,

    onPressSignature() {
      if (!isSigned && text.length > textLimit(availableSignature))
        showProblem('The text is too long for the signature.')
      else writing.change({ isSigned: !isSigned })
    },
  }
}

export type Composer = ReturnType<typeof useComposer>
