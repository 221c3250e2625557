import { Fragment } from 'react'
import { StyleSheet, View } from 'react-native'
import { paleColor, readableColor } from '@/app/colors'
import { color, radius, space } from '@/app/theme'
import type { ContactTag } from '@/services/records'
import { AppIcon } from './AppIcon'
import { Text } from './Text'

export type TagLook = Pick<ContactTag, 'tagName' | 'colorCode'>

export const TagIcon = ({ tag, size = 11 }: { tag: TagLook; size?: number }) => (
  <AppIcon name="tag" size={size} color={tag.colorCode || color.black} />
)

/** The icons and names of the tags, on one line that is cut off at its end. */
export const TagLine = ({ tags }: { tags: ContactTag[] }) => (
  <Text as="small" numberOfLines={1} style={styles.line}>
    {/* The index as key: when a list reuses the row for another record, the elements are kept. */}
    {tags.map((tag, place) => (
      <Fragment key={place}>
        <TagIcon tag={tag} />
        {`\u00A0\u00A0${tag.tagName ?? ''}\u00A0\u00A0 \u00A0`}
      </Fragment>
    ))}
  </Text>
)

/**
 * The icons and names of the tags after an optional label, on as many lines as needed. Renders nothing without tags.
 */
export const TagWrap = ({ label, tags }: { label?: string; tags?: readonly TagLook[] | null }) =>
  tags?.length ? (
    <View style={styles.wrap}>
      {label && (
        <Text as="small" style={styles.label}>
          {label}
        </Text>
      )}
      {tags.map((tag, place) => (
        <View key={place} style={styles.tag}>
          <TagIcon tag={tag} />
          <Text as="small" numberOfLines={1} style={styles.line}>
            {tag.tagName}
          </Text>
        </View>
      ))}
    </View>
  ) : null

export const TagChips = ({ tags }: { tags?: readonly TagLook[] | null }) =>
  tags?.length ? (
    <View style={styles.chips}>
      {tags.map((tag, place) => (
        <TagChip key={place} tag={tag} />
      ))}
    </View>
  ) : null

/** A tag on a pale background of its own colour. */
export const TagChip = ({ tag: { tagName, colorCode } }: { tag: TagLook }) => (
  <View style={[styles.chip, { backgroundColor: paleColor(colorCode) }]}>
    <AppIcon name="tag" size={11} color={readableColor(colorCode)} />
    <Text as="label" numberOfLines={1} style={{ color: readableColor(colorCode) }}>
      {tagName}
    </Text>
  </View>
)

const styles = StyleSheet.create({
  line: { flexShrink: 1, color: color.gray },
  label: { color: color.themeIconGray },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m, rowGap: space.xs },
  tag: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 6 },
  chips: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  chip: {
    maxWidth: '100%',
    height: 28,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
  },
})
