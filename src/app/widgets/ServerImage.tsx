import { Image, type ImageStyle } from 'expo-image'
import type { StyleProp } from 'react-native'
import { color } from '@/app/theme'

/** A picture by its address, scaled to cover its box. */
export const ServerImage = ({ url, style }: { url?: string; style?: StyleProp<ImageStyle> }) => (
  <Image
    source={url}
    contentFit="cover"
    cachePolicy="disk"
    transition={150}
    style={[{ width: 50, height: 50, backgroundColor: color.lightGray }, style]}
  />
)
