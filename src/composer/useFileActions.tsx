import { useState } from 'react'
import { strings } from '@/app/strings'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { playLongPressHaptic } from '@/platform/haptics'
import { kindOf } from './attachments'
import { copyImage, openFile, saveFile, shareFileAt } from './fileActions'
import { ImageViewer } from './ImageViewer'

/** The message that a file belongs to: the URLs of all its files, and actions for the whole message */
export type FileMessage = { urls: readonly string[]; onForward?: () => void; onDelete?: () => void }

type Shown = { is: 'viewer' | 'options'; url: string; message?: FileMessage }

const isImage = (url: string) => kindOf(url).kind === 'image'

function optionsFor({ url, message }: Shown): OptionItem[] {
  const save: OptionItem = { title: strings.Save, icon: 'download', run: () => void saveFile(url) }
  const share: OptionItem = { title: strings.Share, icon: 'share-alt', run: () => void shareFileAt(url) }
  const copy: OptionItem = { title: strings.Copy, icon: 'copy', run: () => void copyImage(url) }
  if (!message) return isImage(url) ? [save, share, copy] : [save, share]

  const forward: OptionItem = { title: strings.Forward, icon: 'share', run: message.onForward }
  const remove: OptionItem = { title: strings.Delete, icon: 'trash-alt', startsGroup: true, run: message.onDelete }
  const options = isImage(url) ? [{ ...copy, title: strings.CopyImage }, forward, save, share, remove] : [save, remove]
  return options.filter(({ run }) => run)
}

/**
 * Actions for files on the server: `openFile` for a tap, `showFileOptions` for a long press. The screen must render
 * `fileSheets`, at any place.
 */
export function useFileActions() {
  const [shown, setShown] = useState<Shown>()
  const close = () => setShown(undefined)

  const open = (url: string, message?: FileMessage) =>
    isImage(url) ? setShown({ is: 'viewer', url, message }) : void openFile(url)

  const showFileOptions = (url: string, message?: FileMessage) => {
    playLongPressHaptic()
    setShown({ is: 'options', url, message })
  }

  const fileSheets =
    shown?.is === 'viewer' ? (
      <ImageViewer
        urls={shown.message?.urls ?? [shown.url]}
        first={shown.url}
        onPressOptions={(url) => showFileOptions(url, shown.message)}
        onClose={close}
      />
    ) : (
      shown && <Options open title="Attachment" options={optionsFor(shown)} onClosed={close} />
    )

  return { openFile: open, showFileOptions, fileSheets }
}
