import type { ReactNode } from 'react'
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { color, space } from '@/app/theme'
import { Text } from './Text'

/** The blocks in which forms, cards and previews are laid out. */

export const SectionTitle = ({ children }: { children: string }) => (
  <Text as="strongName" accessibilityRole="header" style={styles.title}>
    {children}
  </Text>
)

type SectionProps = { title: string; subtitle?: string; style?: StyleProp<ViewStyle>; children: ReactNode }

/** What belongs together, under its title. */
export const Section = ({ title, subtitle, style, children }: SectionProps) => (
  <View style={[styles.section, style]}>
    <View>
      <SectionTitle>{title}</SectionTitle>
      {subtitle && <Note>{subtitle}</Note>}
    </View>
    {children}
  </View>
)

/** Two things side by side, each as wide as the other. */
export const Pair = ({ children }: { children: readonly ReactNode[] }) => (
  <View style={styles.pair}>
    <View style={styles.half}>{children[0]}</View>
    <View style={styles.half}>{children[1]}</View>
  </View>
)

/** Explains what it stands beside. */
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
