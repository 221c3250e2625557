import { StyleSheet, View } from 'react-native'
import { readable, tint } from '@/app/colors'
import { color, radius, space } from '@/app/theme'
import type { ContactTag } from '@/services/records'
import { AppIcon } from './AppIcon'
import { Text } from './Text'

/** A tag's icon in its own colour, and its name: as many as fit on one line. */
export const TagLine = ({ tags }: { tags: ContactTag[] }) => (
  <Text as="small" numberOfLines={1} style={styles.line}>
    {tags.map(({ tagId, tagName, colorCode }) => (
      <Text as="small" key={tagId} style={styles.name}>
        <AppIcon name="tag" size={11} color={colorCode || color.black} />
        {`\u00A0\u00A0${tagName ?? ''}\u00A0\u00A0 \u00A0`}
      </Text>
    ))}
  </Text>
)

/** A tag on a ground of its own colour. */
export const TagChip = ({ tag: { tagName, colorCode } }: { tag: ContactTag }) => (
  <View style={[styles.chip, { backgroundColor: tint(colorCode) }]}>
    <AppIcon name="tag" size={11} color={readable(colorCode)} />
    <Text as="label" numberOfLines={1} style={{ color: readable(colorCode) }}>
      {tagName}
    </Text>
  </View>
)

const styles = StyleSheet.create({
  line: { flexShrink: 1, color: color.gray },
  name: { color: color.gray },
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
