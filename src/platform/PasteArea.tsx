import { TextInputWrapper, type PasteEventPayload } from 'expo-paste-input'
import { Platform, View, type ViewProps } from 'react-native'
import { adoptFile, type LocalFile } from './files'

type Props = ViewProps & { onPaste: (picture: LocalFile) => void }

/** Stands around a text field and hands on the pictures that are pasted into it. Android pastes texts only. */
export function PasteArea({ onPaste, ...view }: Props) {
  if (Platform.OS !== 'ios') return <View {...view} />

  async function onPasteAnything(pasted: PasteEventPayload) {
    // They lie among the system's temporary files, which may stay there for days.
    if (pasted.type === 'images') for (const path of pasted.uris) onPaste(await adoptFile(path))
  }
  return <TextInputWrapper {...view} onPaste={(pasted) => void onPasteAnything(pasted)} />
}
