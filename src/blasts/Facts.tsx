import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { color, space } from '@/app/theme'
import { Labelled, NO_VALUE } from '@/app/widgets/Fields'
import { TagChip } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import type { CustomerTag } from '@/services/records'

/** The blocks of which previews, detail screens and editors are made. */

type SectionProps = { title?: string; subtitle?: string; isFirst?: boolean; children: ReactNode }

/** What belongs together, under a line unless it is the first of its screen. */
export const Section = ({ title, subtitle, isFirst, children }: SectionProps) => (
  <View style={[styles.section, !isFirst && styles.lined]}>
    {title && (
      <View>
        <Text as="strongName" accessibilityRole="header">
          {title}
        </Text>
        {subtitle && (
          <Text as="preview" style={styles.subtitle}>
            {subtitle}
          </Text>
        )}
      </View>
    )}
    {children}
  </View>
)

/** Side by side, each as wide as the other. */
export const Pair = ({ left, right }: { left: ReactNode; right: ReactNode }) => (
  <View style={styles.pair}>
    <View style={styles.half}>{left}</View>
    <View style={styles.half}>{right}</View>
  </View>
)

export const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <Labelled title={label}>
    <Text>{children || NO_VALUE}</Text>
  </Labelled>
)

/** Nothing, not even the label, without tags. */
export const TagFact = ({ label, tags }: { label: string; tags: readonly CustomerTag[] }) =>
  tags.length > 0 && (
    <Labelled title={label}>
      <View style={styles.chips}>
        {tags.map(({ id, tagName, colorCode }) => (
          <TagChip key={id} tag={{ tagId: id, tagName, colorCode }} />
        ))}
      </View>
    </Labelled>
  )

const styles = StyleSheet.create({
  section: { gap: space.l },
  lined: { marginTop: space.xs, paddingTop: space.l, borderTopWidth: 1, borderTopColor: color.hairline },
  subtitle: { color: color.hint },
  pair: { flexDirection: 'row', gap: space.m },
  half: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
})
