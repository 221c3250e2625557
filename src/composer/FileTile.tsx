import { useState } from 'react'
import { StyleSheet, View, type DimensionValue, type StyleProp, type ViewStyle } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { ServerImage } from '@/app/widgets/ServerImage'
import { Touchable } from '@/app/widgets/Touchable'
import { kindOf } from './attachments'

type Props = {
  /** Without a URL, the tile shows an icon. */
  url?: string | null
  /** The file name, if the URL doesn't end in the file's extension, as for files on the device */
  name?: string
  /** The width, which is also the height */
  size?: DimensionValue
  style?: StyleProp<ViewStyle>
}

/** A square preview of a file: the picture, or an icon for other kinds of files and for pictures that fail to load. */
export function FileTile({ url, name, size = 64, style }: Props) {
  const [brokenUrl, setBrokenUrl] = useState<string>()
  const { kind, icon } = kindOf(name ?? url ?? '')
  const iconSize = typeof size === 'number' ? Math.min(48, Math.round(size * 0.45)) : 40

  return (
    <View
      role="img"
      aria-label={kind}
      style={[styles.tile, { width: size, height: typeof size === 'number' ? size : undefined }, style]}
    >
      {kind === 'image' && url && url !== brokenUrl ? (
        <ServerImage url={url} onError={() => setBrokenUrl(url)} style={styles.picture} />
      ) : (
        <AppIcon name={icon} size={iconSize} color={color.themeBlue} />
      )}
    </View>
  )
}

/** The previews of a message's files, side by side. */
export const FileTiles = ({ urls }: { urls: readonly Props['url'][] }) =>
  urls.length > 0 && (
    <View style={styles.tiles}>
      {urls.map((url, place) => (
        <FileTile key={place} url={url} />
      ))}
    </View>
  )

type ButtonProps = { url: string; size: DimensionValue; onPress: () => void; onLongPress?: () => void }

/** A preview of a file on the server, which opens when pressed. */
export const FileButton = ({ url, size, onPress, onLongPress }: ButtonProps) => (
  <Touchable
    accessibilityLabel={`Open ${kindOf(url).kind}`}
    onPress={onPress}
    onLongPress={onLongPress}
    style={{ width: size }}
    pressed={styles.pressed}
  >
    <FileTile url={url} size={size} />
  </Touchable>
)

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  tile: {
    // Gives the height when `size` is a percentage. Numeric sizes set the height too, because iOS and Android ignore
    // `aspectRatio` in a row that wraps.
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: color.themeIconBg,
    overflow: 'hidden',
  },
  pressed: { opacity: 0.7 },
  picture: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
})
