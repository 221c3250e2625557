import { isValidElement, type ReactNode } from 'react'
import { StatusBar, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { strings } from '@/app/strings'
import { color, screen } from '@/app/theme'
import { IconButton } from './IconButton'
import { Text } from './Text'

type FrameProps = { children: ReactNode; /** Screens before a session have no blue header. */ plain?: boolean }

/** The frame of every screen: the area behind the status bar, and the content below it. */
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
  /** A text, or a `TitleMenu` */
  title?: ReactNode
  /** What stands at the ends; both get the same room, so that the title stays in the middle. */
  left?: ReactNode
  right?: ReactNode
  /** In place of the title, from the left end on */
  children?: ReactNode
}

/** The blue header of a screen. */
export const TopNavigationBar = ({ title, left, right, children }: BarProps) => (
  <View style={styles.bar}>
    {children ?? (
      <>
        <View style={styles.end}>{left}</View>
        {isValidElement(title) ? (
          title
        ) : (
          <Text as="title" numberOfLines={1} accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
        )}
        <View style={[styles.end, styles.right]}>{right}</View>
      </>
    )}
  </View>
)

export const BackButton = ({ onPress, color: tone = color.white }: { onPress: () => void; color?: string }) => (
  <IconButton icon="chevron-left" label={strings.Back} color={tone} onPress={onPress} />
)

const styles = StyleSheet.create({
  behind: { flex: 1, backgroundColor: color.blueFill },
  plain: { backgroundColor: color.white },
  content: { flex: 1, backgroundColor: color.white },
  bar: {
    height: screen.isiPAD ? 58 : 55,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: color.blueFill,
  },
  end: { flexGrow: 1, flexBasis: 0, minWidth: 'auto', flexDirection: 'row', alignItems: 'center' },
  right: { justifyContent: 'flex-end' },
  title: { flexShrink: 1, color: color.white, textAlign: 'center' },
})
