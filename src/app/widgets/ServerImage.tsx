import { Image, type ImageStyle } from 'expo-image'
import type { StyleProp } from 'react-native'
import { motion } from '@/app/theme'

type Props = {
  url?: string
  /** Without one it only adorns what names it. */
  label?: string
  onError?: () => void
  /** Gives it its box. */
  style: StyleProp<ImageStyle>
}

/** A picture by its address, scaled to cover its box. In a recycled row it never shows the last row's picture. */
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
