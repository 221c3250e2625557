import { useState } from 'react'
import { StyleSheet, View, type DimensionValue, type StyleProp, type ViewStyle } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { ServerImage } from '@/app/widgets/ServerImage'
import { Touchable } from '@/app/widgets/Touchable'
import { kindOf } from './attachments'

type Props = {
  /** Where the file is. Without it the tile is a plain one. */
  url?: string | null
  /** What tells its kind where the address doesn't, as with a file on the device */
  name?: string
  /** Of its sides; "100%" fills the width that it is given. */
  size?: DimensionValue
  style?: StyleProp<ViewStyle>
}

/** A file as a square: its picture, or the sign of its kind, which also stands for a picture that can't be had. */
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

/** The files of a previewed message. */
export const FileTiles = ({ urls }: { urls: readonly Props['url'][] }) =>
  urls.length > 0 && (
    <View style={styles.tiles}>
      {urls.map((url, place) => (
        <FileTile key={place} url={url} />
      ))}
    </View>
  )

type ButtonProps = { url: string; size: DimensionValue; onPress: () => void; onLongPress?: () => void }

/** A file of the server that can be opened. */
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
    // For a share of the width. In a row that wraps, phones don't keep to it.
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
