import { StyleSheet } from 'react-native'
import { space } from '@/app/theme'
import { Text } from '@/app/widgets/Text'

export const SectionTitle = ({ children }: { children: string }) => (
  <Text as="strongName" accessibilityRole="header" style={styles.title}>
    {children}
  </Text>
)

const styles = StyleSheet.create({ title: { marginTop: space.s } })
