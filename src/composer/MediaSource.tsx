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
  /** Whether the library sheet is open. Keep this component mounted after `onClosed`: the next steps happen in it. */
  open: boolean
  onClosed: () => void
  media: readonly Media[]
  onChange: (media: Media[]) => void
  /** The options behind the library's "Add" button */
  options: readonly FileOption[]
  /** Refuses device files larger than 3.5 MB. */
  checksSize?: boolean
  /** Attaches a file to the message after uploading it to the library. */
  attachesUploads?: boolean
  /** Tapping a file in the library always attaches it, even twice. Otherwise a second tap removes it. */
  allowsDuplicates?: boolean
  clientIds?: string
}

type Step = { is: 'choosing' } | { is: 'naming'; file: LocalFile }

/** Lets the user attach files from the library, or pick them on the device and upload them to the library. */
export function MediaSource(props: Props) {
  const { open, onClosed, media, onChange, options, checksSize, attachesUploads, allowsDuplicates, clientIds } = props
  const [step, setStep] = useState<Step>()
  const end = () => setStep(undefined)

  const toggle = useLatest((file: Media) =>
    onChange(!allowsDuplicates && media.includes(file) ? media.filter((other) => other !== file) : [...media, file]),
  )

  const rows = fileOptionRows(options, (file, goesTo) => {
    if (goesTo === 'library') setStep({ is: 'naming', file })
    else if (!checksSize || acceptsFile(file)) toggle(file)
  })

  function onUploaded({ mediaFileId }: MediaFile) {
    end()
    if (attachesUploads && mediaFileId) toggle(String(mediaFileId))
  }

  return (
    <>
      <Gallery
        open={open}
        onClosed={onClosed}
        chosen={allowsDuplicates ? [] : media}
        clientIds={clientIds}
        onPressFile={toggle}
        onPressAdd={() => setStep({ is: 'choosing' })}
      />
      <Options open={step?.is === 'choosing'} title={strings.AddMedia} options={rows} onClosed={end} />
      {step?.is === 'naming' && <MediaDetail file={step.file} onUploaded={onUploaded} onClose={end} />}
    </>
  )
}
