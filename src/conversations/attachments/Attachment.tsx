import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { color, radius, size, space } from '@/app/theme'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { ListFace, NotLoaded } from '@/app/widgets/ListFaces'
import { LongList } from '@/app/widgets/LongList'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { FileButton } from '@/composer/FileTile'
import { useFileActions } from '@/composer/useFileActions'
import { getAttachmentsList } from '@/services/attachments'

const useAttachments = (phone: string) =>
  useQuery({ queryKey: ['attachments', phone], queryFn: () => dataOf(getAttachmentsList(phone)) })

/** The screen with all files that were sent to or received from a phone number. */
export function Attachment() {
  const { user } = useParams<'Attachment'>()
  const attachments = useAttachments(user.customerPhoneNumber ?? '')
  const urls = attachments.data
  const { openFile, showFileOptions, fileSheets } = useFileActions()
  const { bottom } = useSafeAreaInsets()

  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.Attachments} left={<BackButton />} />
      {urls?.length ? (
        <LongList
          data={urls}
          numColumns={size.gridColumns}
          // The URL alone isn't unique: a library file can be sent twice.
          keyExtractor={(url, place) => `${place} ${url}`}
          contentContainerStyle={{ padding: space.l - GAP, paddingBottom: bottom + space.l }}
          renderItem={({ item: url }) => (
            <View style={styles.cell}>
              <FileButton
                url={url}
                size="100%"
                onPress={() => openFile(url)}
                onLongPress={() => showFileOptions(url)}
              />
            </View>
          )}
        />
      ) : urls ? (
        <ListFace icon="paperclip" title="No attachments yet" />
      ) : (
        <NotLoaded what="This list" query={attachments}>
          <LoadingTiles />
        </NotLoaded>
      )}
      {fileSheets}
    </ContainerComponent>
  )
}

const LoadingTiles = () => (
  <View accessibilityRole="progressbar" accessibilityLabel="Loading" style={styles.loading}>
    {Array.from({ length: 6 }, (_, place) => (
      <View key={place} style={[styles.cell, { width: `${100 / size.gridColumns}%`, opacity: 1 - place / 7 }]}>
        <View style={styles.blank} />
      </View>
    ))}
  </View>
)

const GAP = 6

const styles = StyleSheet.create({
  cell: { padding: GAP },
  loading: { flexDirection: 'row', flexWrap: 'wrap', padding: space.l - GAP },
  blank: { aspectRatio: 1, borderRadius: radius.m, backgroundColor: color.hairline },
})
