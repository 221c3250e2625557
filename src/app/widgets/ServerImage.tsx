import { Image, type ImageStyle } from 'expo-image'
import type { StyleProp } from 'react-native'
import { color } from '@/app/theme'

type Props = {
  url?: string
  /** Without one it only adorns what names it. */ label?: string
  style?: StyleProp<ImageStyle>
}

/** A picture by its address, scaled to cover its box. */
export const ServerImage = ({ url, label = '', style }: Props) => (
  <Image
    accessible={label !== ''}
    accessibilityLabel={label}
    source={url}
    contentFit="cover"
    cachePolicy="disk"
    transition={150}
    style={[{ width: 50, height: 50, backgroundColor: color.lightGray }, style]}
  />
)
