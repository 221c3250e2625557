import { useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { useLatest } from '@/app/useLatest'
import { splitIds } from '@/app/values'
import { SearchBar } from '@/app/widgets/Fields'
import { LongList } from '@/app/widgets/LongList'
import { Sheet } from '@/app/widgets/Sheet'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { cannedMessagesChanged, useCannedMessages, useMediaLibrary } from '@/calls/content'
import { filterByText } from '@/frames/useSearch'
import type { CannedMessageRecord } from '@/services/cannedMessages'
import { inLibrary } from './attachments'
import { SelectMedia } from './SelectMedia'
import { SheetList } from './SheetList'

type Props = {
  open: boolean
  onClosed: () => void
  /** `media` has the ids of its files, without those that were deleted from the library. */
  onSelect: (canned: CannedMessageRecord, media: string[]) => void
  /**
   * If given, the sheet has a button that opens the canned messages' own screen. Called when the user comes back from
   * there, to open the sheet again.
   */
  onReopen?: () => void
}

/** A sheet with the account's canned messages. Calls `onSelect` with the chosen one. */
export function CannedMessageSheet({ open, onClosed, onSelect, onReopen }: Props) {
  const canned = useCannedMessages()
  const library = useMediaLibrary().data
  const [searchText, setSearchText] = useState('')
  const leastHeight = useWindowDimensions().height * 0.6
  const [listHeight, setListHeight] = useState(0)
  const paddingBottom = useSafeAreaInsets().bottom + space.l
  const go = useGo()
  const navigation = useNavigation()
  const select = useLatest(onSelect)

  function onPressManage() {
    const stopListening = navigation.addListener('focus', () => {
      stopListening()
      void cannedMessagesChanged()
      onReopen?.()
    })
    go.open('CannedMessage')
  }

  return (
    <Sheet
      open={open}
      title={strings.MessageTemplates}
      action={onReopen && { icon: 'cog', label: strings.Settings, run: onPressManage }}
      above={
        <View style={styles.search}>
          <SearchBar value={searchText} onChange={setSearchText} placeholder={strings.SearchMessageTemplates} />
        </View>
      }
      hasList
      onClosed={onClosed}
    >
      {(_close, choose) => (
        // Keeps its height when a search leaves fewer rows, so that the search field doesn't jump.
        <View style={{ height: Math.max(leastHeight, listHeight), flexShrink: 1 }}>
          <SheetList
            list={{ ...canned, data: canned.data && filterByText(canned.data, searchText, ({ name }) => [name]) }}
            empty={{
              icon: 'comment-dots',
              title: canned.data?.length ? 'No template has this name' : strings.NoTemplatesYet,
            }}
          >
            {(messages) => (
              <LongList
                // Remounts the list when the search changes, so that the results start at the first row.
                key={searchText}
                data={messages}
                keyExtractor={({ cannedMessageId }) => String(cannedMessageId)}
                keyboardShouldPersistTaps="handled"
                contentContainerStyle={{ paddingBottom }}
                onContentSizeChange={(_width, whole) => setListHeight(Math.max(listHeight, whole))}
                renderItem={({ item }) => (
                  <Row
                    canned={item}
                    onPress={() => choose(() => select(item, inLibrary(item.mediaFieldIds, library)))}
                  />
                )}
              />
            )}
          </SheetList>
        </View>
      )}
    </Sheet>
  )
}

const Row = ({ canned, onPress }: { canned: CannedMessageRecord; onPress: () => void }) => (
  <Touchable onPress={onPress} style={styles.row}>
    <View style={styles.lines}>
      <Text as="name" numberOfLines={1}>
        {canned.name}
      </Text>
      <Text as="preview" numberOfLines={2} style={styles.message}>
        {canned.message}
      </Text>
      <SelectMedia media={splitIds(canned.mediaFieldIds)} size={44} style={styles.files} />
    </View>
  </Touchable>
)

const styles = StyleSheet.create({
  search: { paddingHorizontal: space.l, paddingBottom: space.xs },
  row: { paddingLeft: space.l },
  lines: {
    gap: 2,
    paddingVertical: space.m,
    paddingRight: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  message: { color: color.gray },
  files: { marginTop: 6 },
})
