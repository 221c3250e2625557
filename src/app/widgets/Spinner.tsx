import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native'
import { color } from '@/app/theme'

/** Shows that something is under way, and says what. */
export const Spinner = ({ label = 'Loading', ...rest }: ActivityIndicatorProps & { label?: string }) => (
  <ActivityIndicator accessibilityLabel={label} color={color.themeBlue} {...rest} />
)
