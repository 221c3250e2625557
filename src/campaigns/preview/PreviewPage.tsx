import { ScrollView, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { isSameId, joinWords, splitIds } from '@/app/values'
import { Bubble } from '@/app/widgets/Bubble'
import { CheckMark } from '@/app/widgets/Buttons'
import { SectionTitle } from '@/app/widgets/Layout'
import { ListFace } from '@/app/widgets/ListFaces'
import { TagChips } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { useMediaLibrary } from '@/calls/content'
import { FileTiles } from '@/composer/FileTile'
import type { CampaignPreviewRecord } from '@/services/campaigns'
import type { MessagePosition, PreviewLayout, PreviewMessage } from './pages'

type Props = {
  layout: PreviewLayout
  record: CampaignPreviewRecord
  page: number
  ticked?: MessagePosition
  onTick: (position: MessagePosition) => void
}

/** All messages that one customer would get */
export function PreviewPage({ layout, record, page, ticked, onTick }: Props) {
  const urlsOf = useUrls()
  const rows = layout.rowsOf(record, page + 1)
  const hasBox = ({ text }: PreviewMessage) => layout.boxes === 'all' || (layout.boxes === 'written' && text !== '')
  const isShown = (message: PreviewMessage) => hasBox(message) || message.text !== '' || urlsOf(message).length > 0

  if (!rows.some(({ messages }) => messages.some(isShown)))
    return <ListFace icon="eye" title={strings.NothingToPreview} text="As it is saved, this campaign has no text." />

  return (
    <ScrollView tabIndex={0} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
      {rows.map(
        ({ title, tags, messages }, row) =>
          messages.some(isShown) && (
            <View key={row} style={styles.row}>
              {title && <SectionTitle>{title}</SectionTitle>}
              <TagChips tags={tags} />
              {messages.map(
                (message, slot) =>
                  isShown(message) && (
                    <Message
                      key={slot}
                      message={message}
                      urls={urlsOf(message)}
                      isTicked={ticked?.page === page && ticked.row === row && ticked.slot === slot}
                      onTick={hasBox(message) ? () => onTick({ page, row, slot }) : undefined}
                    />
                  ),
              )}
            </View>
          ),
      )}
    </ScrollView>
  )
}

/**
 * Looks up the URLs of a message's files. Deleted files are left out, because customers don't get them. Until the
 * library has loaded, each URL is undefined, which shows an empty tile.
 */
function useUrls() {
  const { data: library } = useMediaLibrary()
  const inLibrary = (id: string) =>
    library?.filter(({ mediaFileId }) => isSameId(mediaFileId, id)).map(({ url }) => url) ?? [undefined]
  return ({ urls, mediaFileIds }: PreviewMessage) => urls ?? splitIds(mediaFileIds).flatMap(inLibrary)
}

type MessageProps = {
  message: PreviewMessage
  urls: (string | null | undefined)[]
  isTicked: boolean
  /** If given, the message has a checkbox. */
  onTick?: () => void
}

function Message({ message: { label, text }, urls, isTicked, onTick }: MessageProps) {
  const content = (
    <View style={styles.content}>
      {label && (
        <Text as="label" style={styles.gray}>
          {label}
        </Text>
      )}
      <Bubble>
        {text !== '' && <Text>{text}</Text>}
        {text === '' && urls.length === 0 && <Text style={styles.gray}>{NO_TEXT}</Text>}
        <FileTiles urls={urls} />
      </Bubble>
    </View>
  )
  if (!onTick) return <View style={styles.message}>{content}</View>
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityLabel={joinWords(label, text || NO_TEXT)}
      aria-checked={isTicked}
      onPress={onTick}
      style={styles.message}
      pressed={styles.pressed}
    >
      <CheckMark of="checkbox" checked={isTicked} />
      {content}
    </Touchable>
  )
}

const NO_TEXT = 'No text'

const styles = StyleSheet.create({
  page: { gap: space.l, paddingHorizontal: space.xl, paddingBottom: space.s },
  row: { gap: space.m },
  message: { flexDirection: 'row', gap: space.m },
  pressed: { opacity: 0.7 },
  content: { flex: 1, gap: 6 },
  gray: { color: color.gray },
})
