import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { color } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { TagLine } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import type { ContactTag } from '@/services/records'

const TAGS_SHOWN = 3

type Props = {
  name?: string
  phone: string
  client?: string
  tags?: ContactTag[] | null
  /** More lines, shown below the others */
  children?: ReactNode
}

/** The text of a list row for a contact or a phone number. The avatar is rendered by the list. */
export function ContactView({ name, phone, client, tags, children }: Props) {
  const firstHidden = tags?.[TAGS_SHOWN]
  return (
    <View style={styles.lines}>
      <Text as="name" numberOfLines={1}>
        {name || phone}
      </Text>
      {name && phone ? (
        <Text as="preview" style={styles.second}>
          {phone}
        </Text>
      ) : null}
      {client ? (
        <Text as="small" numberOfLines={1} style={styles.client}>
          {client}
        </Text>
      ) : null}
      {tags?.length ? (
        <View style={styles.tags}>
          <TagLine tags={tags.slice(0, TAGS_SHOWN)} />
          {firstHidden && <AppIcon name="tags" size={11} color={firstHidden.colorCode || color.black} />}
        </View>
      ) : null}
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  lines: { gap: 2 },
  second: { color: color.gray },
  client: { color: color.gray },
  tags: { flexDirection: 'row', alignItems: 'center' },
})
