import { StyleSheet } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { isOn } from '@/app/values'
import { Text } from '@/app/widgets/Text'
import { alwaysRefetch, filePublished, mediaLibraryChanged, useMediaLibrary } from '@/calls/content'
import { shareFileAt } from '@/composer/fileActions'
import { FileTile } from '@/composer/FileTile'
import { RowHead } from '@/frames/ListRow'
import { AddButton, ListScreen } from '@/frames/ListScreen'
import { perform } from '@/frames/perform'
import { deleteAction, editAction, type RowAction } from '@/frames/rowActions'
import { publishMediaFile, removeMediaFileList, unpublishMediaFile, type MediaFile } from '@/services/mediaLibrary'
import { libraryRights, sizeLine } from './libraryFile'

const publishing = {
  title: 'Publish',
  icon: 'upload',
  send: publishMediaFile,
  outcome: 'published successfully.',
} as const

const unpublishing = {
  title: 'Unpublish',
  icon: 'backspace',
  send: unpublishMediaFile,
  outcome:
    'is being unpublished. We will notify you once the process is complete. You may continue to use the service in the meantime',
} as const

function publishAction(file: MediaFile): RowAction {
  const isPublished = isOn(file.published)
  const { title, icon, send, outcome } = isPublished ? unpublishing : publishing
  const run = () =>
    perform({
      send: () => send(file),
      changed: () => filePublished(file, !isPublished),
      done: `${file.displayFileName ?? ''} ${outcome}`,
    })
  return { key: 'PUBLISH', title, icon, run }
}

const shareAction = ({ url, displayFileName }: MediaFile): RowAction | false =>
  url != null && {
    key: 'SHARE',
    title: strings.Share,
    icon: 'share-alt',
    isReadOnly: true,
    run: () => shareFileAt(url, displayFileName ?? undefined),
  }

/** Lists the account's media library: the images and other files that can be attached to messages. */
export function MediaLibrary() {
  const { open } = useGo()
  const { mayChange, mayPublish } = libraryRights(useStore('user').user)
  const files = useMediaLibrary(undefined, alwaysRefetch)
  const add = () => open('AddMedia', { forWhat: 'ADD' })

  return (
    <ListScreen
      title={strings.MediaLibrary}
      right={<AddButton label={strings.AddMedia} onPress={add} />}
      list={files}
      idOf={({ mediaFileId }) => mediaFileId}
      nameOf={({ displayFileName }) => displayFileName ?? ''}
      leading={({ url }) => <FileTile url={url} size={60} />}
      row={(file) => <MediaView file={file} />}
      onPress={(data) => open('AddMedia', { forWhat: 'VIEW', data })}
      actions={(data) => [
        mayChange && editAction(() => open('AddMedia', { forWhat: 'EDIT', data })),
        mayPublish && publishAction(data),
        shareAction(data),
        mayChange && deleteAction({ send: () => removeMediaFileList(data), changed: mediaLibraryChanged }),
      ]}
      empty={{ icon: 'images', title: strings.NoFilesYet, button: { title: strings.AddNew, onPress: add } }}
    />
  )
}

const MediaView = ({ file }: { file: MediaFile }) => (
  <>
    <RowHead title={file.displayFileName} subtitle={file.mediaFilename} />
    <Text as="small" style={styles.size}>
      {sizeLine(file)}
    </Text>
  </>
)

const styles = StyleSheet.create({ size: { color: color.gray } })
