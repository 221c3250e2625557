import { useState } from 'react'
import { strings } from '@/app/strings'
import { useLatest } from '@/app/useLatest'
import { Options } from '@/app/widgets/Options'
import type { LocalFile } from '@/platform/files'
import type { MediaFile } from '@/services/mediaLibrary'
import { acceptsFile, type Media } from './attachments'
import { fileOptionRows, type FileOption } from './fileOptions'
import { Gallery } from './Gallery'
import { MediaDetail } from './MediaDetail'

type Props = {
  /** Opens the library. What follows from there goes on after `onClosed`, so keep this mounted. */
  open: boolean
  onClosed: () => void
  media: readonly Media[]
  onChange: (media: Media[]) => void
  /** What the library's plus offers */
  options: readonly FileOption[]
  /** A device file of more than 3.5 MB is refused. */
  checksSize?: boolean
  /** An uploaded file joins the message as well as the library. */
  uploadJoins?: boolean
  /** A tap always attaches; only the strip takes a file out. */
  repeatsFiles?: boolean
  clientIds?: string
}

type Step = { is: 'choosing' } | { is: 'naming'; file: LocalFile }

/** Where a message's files come from: the library, then the file options, a picker and the upload dialog. */
export function MediaSource(props: Props) {
  const { open, onClosed, media, onChange, options, checksSize, uploadJoins, repeatsFiles, clientIds } = props
  const [step, setStep] = useState<Step>()
  const end = () => setStep(undefined)

  const toggle = useLatest((file: Media) =>
    onChange(!repeatsFiles && media.includes(file) ? media.filter((other) => other !== file) : [...media, file]),
  )

  const rows = fileOptionRows(options, (file, goesTo) => {
    if (goesTo === 'library') setStep({ is: 'naming', file })
    else if (!checksSize || acceptsFile(file)) toggle(file)
  })

  function onUploaded({ mediaFileId }: MediaFile) {
    end()
    if (uploadJoins && mediaFileId) toggle(String(mediaFileId))
  }

  return (
    <>
      <Gallery
        open={open}
        onClosed={onClosed}
        chosen={repeatsFiles ? [] : media}
        clientIds={clientIds}
        onPressFile={toggle}
        onPressAdd={() => setStep({ is: 'choosing' })}
      />
      <Options open={step?.is === 'choosing'} title={strings.AddMedia} options={rows} onClosed={end} />
      {step?.is === 'naming' && <MediaDetail file={step.file} onUploaded={onUploaded} onClose={end} />}
    </>
  )
}
