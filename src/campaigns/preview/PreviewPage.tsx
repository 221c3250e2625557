import { ScrollView, StyleSheet, View } from 'react-native'
import { useMediaLibrary } from '@/app/calls/content'
import { color, radius, space } from '@/app/theme'
import { isSameId, joinWords, splitIds } from '@/app/values'
import { Mark } from '@/app/widgets/Buttons'
import { TagChips } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { FileTiles } from '@/conversations/composer/FileTile'
import type { CampaignPreviewRecord } from '@/services/campaigns'
import type { MessagePlace, PreviewLayout, PreviewMessage } from './pages'

type Props = {
  layout: PreviewLayout
  record: CampaignPreviewRecord
  page: number
  ticked?: MessagePlace
  onTick: (place: MessagePlace) => void
}

/** All that one customer would get. */
export const PreviewPage = ({ layout, record, page, ticked, onTick }: Props) => (
  <ScrollView tabIndex={0} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
    {layout.rowsOf(record, page + 1).map(({ title, tags = [], messages }, row) => (
      <View key={row} style={styles.panel}>
        {title && <Text as="strongName">{title}</Text>}
        {tags.length > 0 && (
          // A chip's colour is made to be read on white.
          <View style={styles.message}>
            <TagChips tags={tags} />
          </View>
        )}
        {messages.map((message, slot) => (
          <Message
            key={slot}
            message={message}
            boxes={layout.boxes}
            isTicked={ticked?.page === page && ticked.row === row && ticked.slot === slot}
            onTick={() => onTick({ page, row, slot })}
          />
        ))}
      </View>
    ))}
  </ScrollView>
)

type MessageProps = { message: PreviewMessage; boxes: PreviewLayout['boxes']; isTicked: boolean; onTick: () => void }

function Message({ message: { label, text, mediaFileIds, urls }, boxes, isTicked, onTick }: MessageProps) {
  const words = (
    <View style={styles.words}>
      {label && (
        <Text as="label" style={styles.label}>
          {label}
        </Text>
      )}
      <Text>{text}</Text>
    </View>
  )
  return (
    <>
      {boxes === 'none' && <View style={styles.message}>{words}</View>}
      {(boxes === 'all' || (boxes === 'written' && text !== '')) && (
        <Touchable
          accessibilityRole="checkbox"
          accessibilityLabel={joinWords(label, text)}
          aria-checked={isTicked}
          onPress={onTick}
          style={[styles.message, isTicked && styles.ticked]}
        >
          <Mark of="checkbox" checked={isTicked} size={20} />
          {words}
        </Touchable>
      )}
      {urls ? <FileTiles urls={urls} /> : <LibraryFiles ids={splitIds(mediaFileIds)} />}
    </>
  )
}

/** A file that has left the library reaches no customer. Until the library is known, each is a plain tile. */
function LibraryFiles({ ids }: { ids: string[] }) {
  const { data: library } = useMediaLibrary()
  const urlsOf = (id: string) =>
    library?.filter(({ mediaFileId }) => isSameId(mediaFileId, id)).map(({ url }) => url) ?? [undefined]
  return <FileTiles urls={ids.flatMap(urlsOf)} />
}

const styles = StyleSheet.create({
  page: { gap: space.m, paddingHorizontal: space.l, paddingBottom: space.s },
  panel: { gap: space.s, padding: space.m, borderRadius: radius.m, backgroundColor: color.themeLightGray },
  message: {
    flexDirection: 'row',
    gap: space.m,
    padding: space.m,
    borderRadius: radius.m,
    backgroundColor: color.white,
  },
  ticked: { backgroundColor: color.themeLightBlue2 },
  words: { flex: 1, gap: space.xs },
  label: { color: color.gray },
})
