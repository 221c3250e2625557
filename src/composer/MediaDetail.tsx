import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { strings } from '@/app/strings'
import { hideProblem } from '@/app/toast'
import { EditField } from '@/app/widgets/Fields'
import { Dialog, TwoButtons } from '@/app/widgets/Overlay'
import { addToLibrary } from '@/calls/content'
import { runCall } from '@/calls/runCall'
import type { LocalFile } from '@/platform/files'
import type { MediaFile } from '@/services/mediaLibrary'
import { FileTile } from './FileTile'

type Props = { file: LocalFile; onUploaded: (stored: MediaFile) => void; onClose: () => void }

/** A dialog that names a picked file and uploads it to the library. Stays open after a failure, for another try. */
export function MediaDetail({ file, onUploaded, onClose }: Props) {
  const [fileDisplayName, setName] = useState(file.name)
  const [description, setDescription] = useState('')
  const [isUploading, setUploading] = useState(false)

  async function onPressUpload() {
    hideProblem()
    setUploading(true)
    await runCall(addToLibrary({ file, fileDisplayName, description }), onUploaded)
    setUploading(false)
  }

  const upload = { title: strings.Upload, onPress: onPressUpload, disabled: !fileDisplayName, busy: isUploading }
  return (
    <Dialog
      title={strings.UploadToMediaLibrary}
      onClose={onClose}
      buttons={<TwoButtons cancel={{ title: strings.Cancel, onPress: onClose }} submit={upload} />}
    >
      <FileTile url={file.path} name={file.name} size={112} style={styles.preview} />
      <EditField value={fileDisplayName} onChange={setName} placeholder={strings.FileName} />
      <EditField
        multiline
        value={description}
        onChange={setDescription}
        placeholder={`${strings.FileDescription} (${strings.Optional})`}
      />
    </Dialog>
  )
}

const styles = StyleSheet.create({
  preview: { alignSelf: 'center' },
})
