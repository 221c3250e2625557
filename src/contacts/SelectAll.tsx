import { StyleSheet } from 'react-native'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { ImageTextButton } from '@/app/widgets/Buttons'
import { Pending } from '@/app/widgets/Pending'
import type { Selection } from '@/frames/useSelection'

/** Buttons above a list that select or deselect all rows. "Select All" keeps selected records that aren't in `rows`. */
export function SelectAll<T>({ selection, rows = [] }: { selection: Selection<T>; rows?: readonly T[] }) {
  const { records, select, isPending } = selection
  return (
    <Pending isPending={isPending} style={styles.line}>
      {rows.length > 0 && records.length !== rows.length && (
        <ImageTextButton title={strings.SelectAll} onPress={() => select([...records, ...rows])} />
      )}
      {records.length > 0 && (
        <ImageTextButton title={strings.DeselectAll} onPress={() => select([])} style={styles.last} />
      )}
    </Pending>
  )
}

const styles = StyleSheet.create({
  line: { height: 44, marginTop: -space.s, flexDirection: 'row', paddingHorizontal: space.l },
  last: { marginLeft: 'auto' },
})
