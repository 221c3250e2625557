import type { ReactNode } from 'react'
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { color, space } from '@/app/theme'
import { Text } from './Text'

/** Building blocks for the layout of forms, cards and previews. */

export const SectionTitle = ({ children }: { children: string }) => (
  <Text as="strongName" accessibilityRole="header" style={styles.title}>
    {children}
  </Text>
)

type SectionProps = { title: string; subtitle?: string; style?: StyleProp<ViewStyle>; children: ReactNode }

/** A group of content with a title. */
export const Section = ({ title, subtitle, style, children }: SectionProps) => (
  <View style={[styles.section, style]}>
    <View>
      <SectionTitle>{title}</SectionTitle>
      {subtitle && <Note>{subtitle}</Note>}
    </View>
    {children}
  </View>
)

/** Two elements side by side with the same width. */
export const TwoColumns = ({ children }: { children: readonly ReactNode[] }) => (
  <View style={styles.pair}>
    <View style={styles.half}>{children[0]}</View>
    <View style={styles.half}>{children[1]}</View>
  </View>
)

/** A small explanation of the content next to it. */
export const Note = ({ children }: { children: string }) => (
  <Text as="preview" style={styles.note}>
    {children}
  </Text>
)

const styles = StyleSheet.create({
  title: { marginTop: space.s },
  section: { gap: space.l },
  pair: { flexDirection: 'row', alignItems: 'flex-start', gap: space.m },
  half: { flex: 1, minWidth: 0 },
  note: { color: color.hint },
})
