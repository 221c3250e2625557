import { StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { publishedItemActions } from '@/app/publishedItemActions'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { TagIcon } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { useClientTags } from '@/calls/lists'
import { ContactsHeader } from '@/contacts'
import { itemActions } from '@/content/itemActions'
import { RowLine } from '@/frames/ListRow'
import { AddButton, ListScreen } from '@/frames/ListScreen'
import type { RowAction } from '@/frames/rowActions'
import { useSearch } from '@/frames/useSearch'
import type { CustomerTag } from '@/services/records'
import { deleteTag } from '@/services/tags'
import { tagsChanged } from './queries'
import { fitsGroupText } from './tagForm'

const nameOf = ({ tagName }: CustomerTag) => tagName?.trim() ?? ''

/** Lists the tags of the account, or of the clients that a support user has selected. */
export function CustomerTags() {
  const { open } = useGo()
  const { user, isSupport } = useStore('user', 'isSupport')
  const tags = useClientTags()
  const search = useSearch(strings.SearchTags)
  const add = () => open('AddTag', { forWhat: 'ADD_TAG' })

  const actionsOf = (tag: CustomerTag): (RowAction | false)[] => [
    ...itemActions(publishedItemActions(tag, user, 'tag'), {
      edit: () => open('AddTag', { forWhat: 'EDIT_TAG', tagData: tag }),
      copy: () => open('AddTag', { forWhat: 'COPY_TAG', tagData: tag }),
      remove: { send: () => deleteTag(tag), changed: tagsChanged },
    }),
    {
      key: 'EYE',
      icon: 'users',
      title: 'Show Contacts',
      isReadOnly: true,
      run: () => open('Contacts', { forWhat: 'TAG_SEARCH', data: tag }),
    },
    fitsGroupText(tag, user) && {
      key: 'SEND',
      icon: 'paper-plane',
      title: strings.SendGroupText,
      run: () => open('SendGroupText', { forWhat: 'TAG', data: tag }),
    },
  ]

  return (
    <ListScreen
      header={<ContactsHeader route="CustomerTags" right={<AddButton label={strings.NewTag} onPress={add} />} />}
      list={tags}
      idOf={({ id }) => id}
      nameOf={nameOf}
      search={search}
      searchIn={({ tagName }) => [tagName]}
      row={(tag) => <TagView tag={tag} namesClient={isSupport} />}
      onPress={(tagData) => open('AddTag', { forWhat: 'VIEW_TAG', tagData })}
      openAs="tagData"
      actions={actionsOf}
      empty={{ icon: 'tag', title: 'No tags yet', button: { title: strings.AddNew, onPress: add } }}
    />
  )
}

const TagView = ({ tag, namesClient }: { tag: CustomerTag; namesClient: boolean }) => (
  <>
    <View style={styles.title}>
      <TagIcon tag={tag} size={14} />
      <Text as="name" numberOfLines={1} style={styles.name}>
        {nameOf(tag)}
      </Text>
    </View>
    {namesClient && tag.clientId != null && <RowLine label={String(tag.clientId)}>{tag.clientName}</RowLine>}
    <RowLine label={strings.CreatedBy}>{tag.createdBy}</RowLine>
    <RowLine label={`${strings.Count} (${strings.Unique}/${strings.Total})`}>
      {tag.uniqueContactCount ?? 0}/{tag.totalContactCount ?? 0}
    </RowLine>
  </>
)

const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  name: { flex: 1 },
})
