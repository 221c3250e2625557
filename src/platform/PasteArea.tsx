import { TextInputWrapper, type PasteEventPayload } from 'expo-paste-input'
import { Platform, View, type ViewProps } from 'react-native'
import { fileAt, type LocalFile } from './files'

type Props = ViewProps & { onPaste: (picture: LocalFile) => void }

/** Stands around a text field and hands on the picture that is pasted into it. Android pastes texts only. */
export function PasteArea({ onPaste, ...view }: Props) {
  if (Platform.OS !== 'ios') return <View {...view} />

  function onPasteAnything(pasted: PasteEventPayload) {
    const [path] = pasted.type === 'images' ? pasted.uris : []
    if (path) void fileAt(path).then(onPaste)
  }
  return <TextInputWrapper {...view} onPaste={onPasteAnything} />
}
