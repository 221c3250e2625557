import { StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { publishedItemActions } from '@/app/publishedItemActions'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import { alwaysRefetch, cannedMessagesChanged, useCannedMessages, useMediaLibrary } from '@/calls/content'
import { inLibrary } from '@/composer/attachments'
import { SelectMedia } from '@/composer/SelectMedia'
import { itemActions } from '@/content/itemActions'
import { AddButton, ListScreen } from '@/frames/ListScreen'
import { useSearch } from '@/frames/useSearch'
import { deleteCannedMessage, type CannedMessageRecord } from '@/services/cannedMessages'
import type { MediaFile } from '@/services/mediaLibrary'

/** Lists the canned messages. On the screen they are called message templates. */
export function CannedMessage() {
  const { open } = useGo()
  const { user } = useStore('user')
  const cannedMessages = useCannedMessages(alwaysRefetch)
  const library = useMediaLibrary(undefined, alwaysRefetch).data
  const search = useSearch(strings.SearchMessageTemplates)
  const add = () => open('AddCannedMessage')

  const actionsOf = (data: CannedMessageRecord) =>
    itemActions(publishedItemActions(data, user, 'cannedMessage'), {
      edit: () => open('AddCannedMessage', { forWhat: 'EDIT', data }),
      copy: () => open('AddCannedMessage', { forWhat: 'COPY', data }),
      remove: {
        question: 'Are you sure want to delete message template?',
        send: () => deleteCannedMessage(data),
        changed: cannedMessagesChanged,
        done: strings.SuccessfullyDeletedCannedMessage,
      },
    })

  return (
    <ListScreen
      title={strings.MessageTemplates}
      right={<AddButton label={strings.AddTemplate} onPress={add} />}
      list={cannedMessages}
      idOf={({ cannedMessageId }) => cannedMessageId}
      nameOf={({ name }) => name ?? ''}
      search={search}
      searchIn={({ name }) => [name]}
      row={(canned) => <CannedView canned={canned} library={library} />}
      actions={actionsOf}
      onPress="actions"
      onLongPress="actions"
      empty={{ icon: 'comment-dots', title: strings.NoTemplatesYet, button: { title: strings.AddNew, onPress: add } }}
    />
  )
}

function CannedView({ canned, library }: { canned: CannedMessageRecord; library?: MediaFile[] }) {
  return (
    <>
      <View style={styles.top}>
        <Text as="name" numberOfLines={1} style={styles.name}>
          {canned.name}
        </Text>
        <Text as="small" style={styles.aside}>
          {strings.Usage}: {canned.usageCount ?? 0}
        </Text>
      </View>
      <Text as="preview" style={styles.message}>
        {canned.message}
      </Text>
      <Text as="small" style={styles.aside}>
        {canned.cannedMessagesPermission}
      </Text>
      <SelectMedia media={inLibrary(canned.mediaFieldIds, library)} size={56} style={styles.files} />
    </>
  )
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  name: { flex: 1 },
  message: { color: color.gray },
  aside: { color: color.hint },
  files: { marginTop: space.xs },
})
