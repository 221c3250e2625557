import Svg, { Path } from 'react-native-svg'
import { color } from '@/app/theme'

/** The app's logo: a quill in a speech bubble. */
export const Logo = ({ size = 78 }: { size?: number }) => (
  <Svg viewBox="0 0 64 64" width={size} height={size} aria-hidden>
    <Path
      fill={color.blueFill}
      d="M32 4C16 4 4 15 4 29.5c0 8.5 4.2 15.8 10.8 20.3L12.5 60l12-5.8c2.4.5 4.9.8 7.5.8 16 0 28-11 28-25.5S48 4 32 4Z"
    />
    <Path
      fill={color.white}
      d="M47 14.5c-13.5.2-23.5 7.6-25.3 20.3L17.5 45l2.6 1.1 3.2-7.2C36.5 39.3 46.6 30 47 14.5Z"
    />
    <Path d="M40.5 21 24 38.3" stroke={color.blueFill} strokeWidth={1.8} strokeLinecap="round" />
  </Svg>
)
