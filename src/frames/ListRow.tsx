import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { color, listColumn, space } from '@/app/theme'
import { CheckMark } from '@/app/widgets/Buttons'
import { orNoValue } from '@/app/widgets/Fields'
import { SwipeRow } from '@/app/widgets/SwipeRow'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { RowAction } from './rowActions'

type Props = {
  id: string
  name?: string
  leading?: ReactNode
  actions: RowAction[]
  /** Whether the detail pane beside the list shows this record */
  isOpen: boolean
  onPress?: () => void
  onLongPress?: () => void
  children: ReactNode
}

/** The actions whose buttons are on this side of the row */
const actionsOn = (side: RowAction['side'], actions: RowAction[]) =>
  actions
    .map((action) => ({ ...action, does: action.does ?? 'help' }))
    .filter((action) => (action.side ?? (action.does === 'help' ? 'left' : 'right')) === side)

export function ListRow({ id, name, leading, actions, isOpen, onPress, onLongPress, children }: Props) {
  const content = (
    <>
      {leading}
      <View style={styles.content}>{children}</View>
    </>
  )
  if (!onPress && !onLongPress && actions.length === 0) return <View style={styles.row}>{content}</View>
  return (
    <SwipeRow
      id={id}
      left={actionsOn('left', actions)}
      right={actionsOn('right', actions)}
      rest={
        name && (
          <Text as="name" numberOfLines={2}>
            {name}
          </Text>
        )
      }
      onPress={onPress}
      onLongPress={onLongPress}
      style={[styles.row, isOpen && styles.tinted]}
    >
      {content}
    </SwipeRow>
  )
}

type SelectableProps = Pick<Props, 'leading' | 'children'> & { isSelected: boolean; onPress: () => void }

export const SelectableRow = ({ isSelected, onPress, leading, children }: SelectableProps) => (
  <Touchable
    accessibilityRole="checkbox"
    aria-checked={isSelected}
    onPress={onPress}
    style={[styles.row, isSelected && styles.tinted]}
  >
    <CheckMark of="radio" checked={isSelected} size={20} />
    {leading}
    <View style={styles.content}>{children}</View>
  </Touchable>
)

/** The first lines of most rows: a name, and a subtitle in grey */
export const RowHead = ({ title, subtitle }: Partial<Record<'title' | 'subtitle', string | null>>) => (
  <>
    <Text as="name" numberOfLines={1}>
      {title}
    </Text>
    {subtitle ? (
      <Text as="preview" numberOfLines={1} style={styles.label}>
        {subtitle}
      </Text>
    ) : null}
  </>
)

/** A line with a label and its value, such as "Field Type: number" */
export const RowLine = ({ label, isFirst, children }: { label: string; isFirst?: boolean; children: ReactNode }) => (
  <Text as="preview" numberOfLines={1} style={styles.label}>
    {label}: <Text as={isFirst ? 'name' : 'preview'}>{orNoValue(children)}</Text>
  </Text>
)

const styles = StyleSheet.create({
  row: {
    ...listColumn,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingLeft: space.l,
    backgroundColor: color.white,
  },
  tinted: { backgroundColor: color.themeLightBlue2 },
  content: {
    flex: 1,
    minHeight: 48,
    justifyContent: 'center',
    gap: space.xs,
    paddingVertical: space.m,
    paddingRight: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  label: { color: color.gray },
})
