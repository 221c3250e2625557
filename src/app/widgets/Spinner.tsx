import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native'
import { color } from '@/app/theme'

/** A loading indicator with a label for screen readers. */
export const Spinner = ({ label = 'Loading', ...rest }: ActivityIndicatorProps & { label?: string }) => (
  <ActivityIndicator accessibilityLabel={label} color={color.themeBlue} {...rest} />
)
