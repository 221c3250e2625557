import { StyleSheet, View } from 'react-native'
import { useMediaLibrary } from '@/app/calls/content'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Sheet } from '@/app/widgets/Sheet'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { MediaFile } from '@/services/mediaLibrary'
import type { Media } from './attachments'
import { FileTile } from './FileTile'
import { nameOfFile } from './SelectMedia'
import { SheetFaces } from './SheetFaces'

type Props = {
  open: boolean
  onClosed: () => void
  /** The files that the message has already */
  chosen: readonly Media[]
  clientIds?: string
  onPressFile: (id: string) => void
  /** Runs when the sheet has closed. */
  onPressAdd: () => void
}

/** The account's library, from which one file is chosen or taken out again. */
export function Gallery({ open, onClosed, chosen, clientIds, onPressFile, onPressAdd }: Props) {
  const library = useMediaLibrary(clientIds)
  const add = { icon: 'add-photo-alternate', type: 'material', label: strings.AddMedia, run: onPressAdd } as const

  return (
    <Sheet open={open} title={strings.MediaLibrary} action={add} onClosed={onClosed}>
      {(_close, choose) => (
        <SheetFaces list={library} empty={{ icon: 'images', title: 'No files yet' }}>
          {(files) => (
            <View style={styles.grid}>
              {files.map((file) => (
                <Cell
                  key={file.mediaFileId}
                  file={file}
                  isChosen={chosen.includes(String(file.mediaFileId))}
                  onPress={() => choose(() => onPressFile(String(file.mediaFileId)))}
                />
              ))}
            </View>
          )}
        </SheetFaces>
      )}
    </Sheet>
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
  grid: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: space.l - 6 },
  cell: { width: '33.33%', padding: 6, gap: space.xs, borderRadius: radius.m },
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
