import { Fragment, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { color, space } from '@/app/theme'
import { AppIcon, type IconName } from './AppIcon'
import { Sheet } from './Sheet'
import { Text } from './Text'
import { Touchable } from './Touchable'

/** A row of an `Options` sheet, with its action. */
export type OptionItem = {
  key?: string
  title: string
  icon?: IconName
  unSolid?: boolean
  size?: number
  isSelected?: boolean
  /** Shows a separator above the row */
  startsGroup?: boolean
  /** Called after the sheet has closed, so that it can open another one */
  run?: () => void
  /** Shown at the right end, for example a switch. A row without `run` can't be pressed. */
  accessory?: ReactNode
}

type Props = { open: boolean; title?: string; options: OptionItem[]; onClosed: () => void; children?: ReactNode }

/** A sheet with a list of actions. `children` are shown below the rows. */
export const Options = ({ options, children, ...sheet }: Props) => (
  <Sheet isPlain {...sheet}>
    {(_close, choose) => (
      <>
        {options.map((option, index) => (
          <Fragment key={option.key ?? option.title}>
            {option.startsGroup && index > 0 && <View style={styles.line} />}
            <OptionRow option={option} onPress={() => choose(() => option.run?.())} />
          </Fragment>
        ))}
        {children}
      </>
    )}
  </Sheet>
)

function OptionRow({ option, onPress }: { option: OptionItem; onPress: () => void }) {
  const { title, icon, unSolid, size = 20, isSelected, run, accessory } = option
  const tone = isSelected ? color.blueText : color.gray
  const content = (
    <>
      {icon && (
        <View style={styles.icon}>
          <AppIcon name={icon} outline={unSolid} size={size} color={tone} />
        </View>
      )}
      <Text as={isSelected ? 'strongName' : 'name'} numberOfLines={1} style={[styles.title, { color: tone }]}>
        {title}
      </Text>
      {accessory}
    </>
  )
  if (!run) return <View style={styles.row}>{content}</View>
  return (
    <Touchable
      onPress={onPress}
      accessibilityLabel={title}
      accessibilityState={{ selected: isSelected }}
      aria-current={isSelected}
      style={styles.row}
    >
      {content}
    </Touchable>
  )
}

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.xxl },
  icon: { width: 26, marginRight: space.l, alignItems: 'center' },
  title: { flex: 1 },
  line: { height: 1, marginVertical: space.s, marginHorizontal: space.xxl, backgroundColor: color.hairline },
})
