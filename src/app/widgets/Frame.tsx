import { useState, type ReactNode } from 'react'
import { StatusBar, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color, size, space } from '@/app/theme'
import { Badge } from './Badge'
import { Button } from './Buttons'
import { UNSEEN_IN_HEADER_MS, UnseenMs } from './doubleTap'
import { IconButton } from './IconButton'
import { KeepClear } from './KeepClear'
import { Text } from './Text'

type FrameProps = {
  children: ReactNode
  /** For screens before the sign-in, which have no blue header */
  plain?: boolean
}

/**
 * The outer view of every screen: colours the area behind the status bar and keeps the content inside the safe area.
 */
export function ContainerComponent({ children, plain = false }: FrameProps) {
  const { top, left, right } = useSafeAreaInsets()
  return (
    <View style={[styles.behind, { paddingTop: top }, plain && styles.plain]}>
      <StatusBar barStyle={plain ? 'dark-content' : 'light-content'} />
      <View style={[styles.content, { paddingLeft: left, paddingRight: right }]}>{children}</View>
    </View>
  )
}

type BarProps = {
  /** A string, or a `TitleMenu` */
  title?: ReactNode
  /** Shown at the left and right of the title */
  left?: ReactNode
  right?: ReactNode
  /** Replaces the title and both ends */
  children?: ReactNode
}

/** The blue header of a screen. */
export const TopNavigationBar = ({ children, ...ends }: BarProps) => (
  <KeepClear style={styles.bar}>
    <UnseenMs value={UNSEEN_IN_HEADER_MS}>{children ?? <TitleBetween {...ends} />}</UnseenMs>
  </KeepClear>
)

/**
 * Centres the title in the whole bar if there is space, and otherwise as close to the middle as the buttons at both
 * ends allow.
 */
function TitleBetween({ title, left, right }: BarProps) {
  const [leftWidth, setLeftWidth] = useState(left ? 44 : 0)
  const [rightWidth, setRightWidth] = useState(right ? 44 : 0)
  return (
    <>
      <View style={styles.end} onLayout={({ nativeEvent }) => setLeftWidth(nativeEvent.layout.width)}>
        {left}
      </View>
      <View style={styles.middle}>
        <View style={[styles.balance, { width: space.xxl + Math.max(0, rightWidth - leftWidth) }]} />
        {title && typeof title === 'string' ? (
          <Text
            as={title.length > size.titleLetters ? 'strongName' : 'title'}
            numberOfLines={1}
            accessibilityRole="header"
            style={styles.title}
          >
            {title}
          </Text>
        ) : (
          <View style={styles.menu}>{title || null}</View>
        )}
        <View style={[styles.balance, { width: space.xxl + Math.max(0, leftWidth - rightWidth) }]} />
      </View>
      <View style={styles.end} onLayout={({ nativeEvent }) => setRightWidth(nativeEvent.layout.width)}>
        {right}
      </View>
    </>
  )
}

/** Goes back to the last screen, or calls `onPress` if given. */
export function BackButton({ onPress, color: tone = color.white }: { onPress?: () => void; color?: string }) {
  const { back } = useGo()
  return <IconButton icon="chevron-left" label={strings.Back} series="back" color={tone} onPress={onPress ?? back} />
}

/** Like `BackButton`, with the text "Cancel". */
export const CancelButton = () => <Button title={strings.Cancel} onPress={useGo().back} />

/** Opens a list's filter, and shows the number of active conditions. */
export const FilterButton = ({ label, count = 0, onPress }: { label: string; count?: number; onPress: () => void }) => (
  <IconButton
    icon="filter"
    size={18}
    label={count > 0 ? `${label}, ${count} set` : label}
    color={color.white}
    onPress={onPress}
  >
    {count > 0 && <Badge badge={count} backgroundColor={color.white} textColor={color.blueText} style={styles.count} />}
  </IconButton>
)

const styles = StyleSheet.create({
  behind: { flex: 1, backgroundColor: color.blueFill },
  plain: { backgroundColor: color.white },
  content: { flex: 1, backgroundColor: color.white },
  bar: {
    height: size.header,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: color.blueFill,
  },
  end: { minWidth: space.l, flexDirection: 'row', alignItems: 'center' },
  middle: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  menu: { maxWidth: '100%', flexDirection: 'row' },
  count: { position: 'absolute', top: 2, right: 3, minWidth: 18, height: 18 },
  balance: { flexShrink: 1 },
  title: { flexShrink: 0, maxWidth: '100%', color: color.white, textAlign: 'center' },
})
