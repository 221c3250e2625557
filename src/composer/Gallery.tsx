import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { LongList } from '@/app/widgets/LongList'
import { Sheet } from '@/app/widgets/Sheet'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { useMediaLibrary } from '@/calls/content'
import type { MediaFile } from '@/services/mediaLibrary'
import type { Media } from './attachments'
import { FileTile } from './FileTile'
import { nameOfFile } from './SelectMedia'
import { SheetList } from './SheetList'

type Props = {
  open: boolean
  onClosed: () => void
  /** The files that are already attached to the message */
  chosen: readonly Media[]
  clientIds?: string
  onPressFile: (id: string) => void
  /** Called after the sheet has closed */
  onPressAdd: () => void
}

/** A sheet with the account's media library. Tapping a file closes the sheet and calls `onPressFile`. */
export function Gallery({ open, onClosed, chosen, clientIds, onPressFile, onPressAdd }: Props) {
  const library = useMediaLibrary(clientIds)
  const add = { icon: { material: 'add-photo-alternate' }, size: 26, label: strings.AddMedia, run: onPressAdd } as const

  return (
    <Sheet open={open} title={strings.MediaLibrary} action={add} hasList onClosed={onClosed}>
      {(_close, choose) => (
        <SheetList list={library} empty={{ icon: 'images', title: strings.NoFilesYet }}>
          {(files) => <Grid files={files} chosen={chosen} onPress={(id) => choose(() => onPressFile(id))} />}
        </SheetList>
      )}
    </Sheet>
  )
}

const COLUMNS = 3
const EDGE = space.l - 6
/** The height of the file name below each tile */
const NAME_HEIGHT = 22

type GridProps = Pick<Props, 'chosen'> & { files: readonly MediaFile[]; onPress: (id: string) => void }

/** As high as its rows, up to the sheet's height. A virtualized list, because a library can have hundreds of files. */
function Grid({ files, chosen, onPress }: GridProps) {
  const [width, setWidth] = useState(useWindowDimensions().width)
  const paddingBottom = useSafeAreaInsets().bottom + space.l
  const height = Math.ceil(files.length / COLUMNS) * ((width - 2 * EDGE) / COLUMNS + NAME_HEIGHT) + paddingBottom

  return (
    <View style={{ height, flexShrink: 1 }} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <LongList
        data={files}
        numColumns={COLUMNS}
        keyExtractor={({ mediaFileId }) => String(mediaFileId)}
        contentContainerStyle={{ paddingHorizontal: EDGE, paddingBottom }}
        renderItem={({ item: file }) => {
          const id = String(file.mediaFileId)
          return <Cell file={file} isChosen={chosen.includes(id)} onPress={() => onPress(id)} />
        }}
      />
    </View>
  )
}

const Cell = ({ file, isChosen, onPress }: { file: MediaFile; isChosen: boolean; onPress: () => void }) => (
  <Touchable accessibilityLabel={nameOfFile(file)} aria-pressed={isChosen} onPress={onPress} style={styles.cell}>
    <FileTile url={file.url} size="100%" style={isChosen && styles.chosen} />
    <Text as="small" numberOfLines={1} style={styles.name}>
      {nameOfFile(file)}
    </Text>
    {isChosen && (
      <View style={styles.tick}>
        <AppIcon name="check" size={11} color={color.white} />
      </View>
    )}
  </Touchable>
)

const styles = StyleSheet.create({
  cell: { padding: 6, gap: space.xs, borderRadius: radius.m },
  chosen: { borderWidth: 2, borderColor: color.themeBlue },
  name: { textAlign: 'center', color: color.gray },
  tick: {
    position: 'absolute',
    top: space.m,
    right: space.m,
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    borderWidth: 2,
    borderColor: color.white,
    backgroundColor: color.blueFill,
  },
})
