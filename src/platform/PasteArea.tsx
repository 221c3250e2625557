import { TextInputWrapper, type PasteEventPayload } from 'expo-paste-input'
import { Platform, View, type ViewProps } from 'react-native'
import { adoptFile, type LocalFile } from './files'

type Props = ViewProps & { onPaste: (picture: LocalFile) => void }

/** Wraps a text field, and calls `onPaste` with each pasted picture. On Android only text can be pasted. */
export function PasteArea({ onPaste, ...view }: Props) {
  if (Platform.OS !== 'ios') return <View {...view} />

  async function onPasteAnything(pasted: PasteEventPayload) {
    // iOS may keep pasted pictures in its temporary folder for days. `adoptFile` moves them to where a sign-out deletes
    // them.
    if (pasted.type === 'images') for (const path of pasted.uris) onPaste(await adoptFile(path))
  }
  return <TextInputWrapper {...view} onPaste={(pasted) => void onPasteAnything(pasted)} />
}
