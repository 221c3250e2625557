import { StyleSheet } from 'react-native'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'

/** Explains what stands above it. */
export const Caption = ({ children }: { children: string }) => (
  <Text as="preview" style={styles.caption}>
    {children}
  </Text>
)

const styles = StyleSheet.create({ caption: { color: color.hint } })
