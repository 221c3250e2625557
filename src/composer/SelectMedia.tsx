import { ScrollView, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Touchable } from '@/app/widgets/Touchable'
import { useMediaLibrary } from '@/calls/content'
import type { MediaFile } from '@/services/mediaLibrary'
import type { Media } from './attachments'
import { FileTile } from './FileTile'

type Props<M extends Media> = {
  media: readonly M[]
  /** Called when the user removes a file. Without it, the files have no remove buttons. */
  onChange?: (media: M[]) => void
  /** The clients whose media library contains the files. Default: those of the session. */
  clientIds?: string
  size?: number
  style?: StyleProp<ViewStyle>
}

/** The files of a message in a row. Files that aren't in the library, or while it is still loading, get an icon. */
export const SelectMedia = <M extends Media>(props: Props<M>) => (props.media.length > 0 ? <Strip {...props} /> : null)

export const nameOfFile = ({ mediaFileId, mediaFilename, displayFileName }: MediaFile) =>
  mediaFilename || displayFileName || `File ${mediaFileId}`

function Strip<M extends Media>({ media, onChange, clientIds, size, style }: Props<M>) {
  const library = useMediaLibrary(clientIds).data

  const idOf = (file: Media) => (typeof file === 'string' ? file : file.path)
  const tiles = media.map((file: Media, place) => {
    // A file can be attached more than once. Its key doesn't contain its place, which changes when others are removed.
    const key = `${idOf(file)} ${media.slice(0, place).filter((each) => idOf(each) === idOf(file)).length}`
    if (typeof file !== 'string') return { key, label: file.name, url: file.path, name: file.name }
    const known = library?.find(({ mediaFileId }) => String(mediaFileId) === file) ?? { mediaFileId: file }
    return { key, label: nameOfFile(known), url: known.url }
  })

  // No scrolling here: files without remove buttons are often part of a list row that can be pressed or swiped.
  if (!onChange) {
    return (
      <View style={[styles.shown, style]}>
        {tiles.map(({ key, url, name }) => (
          <FileTile key={key} url={url} name={name} size={size} />
        ))}
      </View>
    )
  }

  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={[styles.strip, style]}
    >
      {tiles.map(({ key, label, url, name }, place) => (
        <View key={key} style={styles.removable}>
          <FileTile url={url} name={name} size={size} />
          <Touchable
            accessibilityLabel={`Remove ${label}`}
            series="remove"
            onPress={() => onChange(media.filter((_file, index) => index !== place))}
            style={styles.remove}
            pressed={styles.pressed}
          >
            <View style={styles.disc}>
              <AppIcon name="times" size={12} color={color.white} />
            </View>
          </Touchable>
        </View>
      ))}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0 },
  shown: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  removable: { paddingTop: space.s, paddingRight: space.l },
  remove: { position: 'absolute', top: 0, right: 0, width: 44, height: 44, alignItems: 'flex-end', paddingRight: 8 },
  pressed: { opacity: 0.6 },
  disc: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    borderWidth: 2,
    borderColor: color.white,
    backgroundColor: color.themeBlue,
  },
})
