import { Image, type ImageStyle } from 'expo-image'
import type { StyleProp } from 'react-native'
import { motion } from '@/app/theme'

type Props = {
  url?: string
  /** Label for screen readers. Without it, the image counts as decoration. */
  label?: string
  onError?: () => void
  /** Must set the image's size. */
  style: StyleProp<ImageStyle>
}

/** An image from a URL, scaled to cover its box. When a list reuses the row, the previous image disappears at once. */
export const ServerImage = ({ url, label = '', onError, style }: Props) => (
  <Image
    accessible={label !== ''}
    accessibilityLabel={label}
    source={url}
    recyclingKey={url}
    contentFit="cover"
    cachePolicy="disk"
    transition={motion.fade}
    onError={onError}
    style={style}
  />
)
