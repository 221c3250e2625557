import { createContext, useContext, useRef, type ReactNode } from 'react'
import {
  Platform,
  ScrollView,
  StyleSheet,
  View,
  type ScrollViewProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native'
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewRef } from 'react-native-keyboard-controller'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { size, space } from '@/app/theme'
import { focusedField } from '@/platform/focus'
import { keptClearMoved } from './KeepClear'

type Measurable = Pick<View, 'measureInWindow'>

const Reveal = createContext<(opened: Measurable) => void>(() => undefined)

/** Returns a function that scrolls the surrounding form until a view is completely visible. */
export const useReveal = () => useContext(Reveal)

function useScrolling<Scroller extends Pick<ScrollView, 'scrollTo'>>() {
  const frame = useRef<View>(null)
  const scroller = useRef<Scroller>(null)
  const offset = useRef(0)

  const reveal = (opened: Measurable) =>
    frame.current?.measureInWindow((_x, top, _width, height) =>
      opened.measureInWindow((_left, openedTop, _openedWidth, openedHeight) => {
        const below = openedTop + openedHeight + space.l - (top + height)
        const above = openedTop - space.l - top
        const way = below > 0 ? below : Math.min(0, above)
        if (way !== 0) scroller.current?.scrollTo({ y: offset.current + way, animated: true })
      }),
    )

  const scrolling: ScrollViewProps = {
    keyboardShouldPersistTaps: 'handled',
    scrollEventThrottle: 16,
    onScroll({ nativeEvent }) {
      offset.current = nativeEvent.contentOffset.y
      keptClearMoved()
    },
  }
  return { frame, scroller, reveal, scrolling }
}

const inBrowser = Platform.OS === 'web'

type Props = { children: ReactNode; style?: StyleProp<ViewStyle> }

/**
 * The scrolling body of a form. It keeps the focused field above the keyboard. Set `tabIndex` for a body without
 * controls, so that it can take the focus and be scrolled with the keyboard.
 */
export function FormBody({ children, style, tabIndex }: Props & Pick<ScrollViewProps, 'tabIndex'>) {
  const { frame, scroller, reveal, scrolling } = useScrolling<KeyboardAwareScrollViewRef>()
  const { bottom } = useSafeAreaInsets()
  return (
    <View ref={frame} style={styles.frame}>
      <KeyboardAwareScrollView
        ref={scroller}
        {...scrolling}
        tabIndex={tabIndex}
        bottomOffset={space.xl}
        style={inBrowser && styles.block}
        contentContainerStyle={[styles.body, { paddingBottom: bottom + space.xl }, inBrowser && styles.centred, style]}
      >
        <Reveal value={reveal}>{children}</Reveal>
      </KeyboardAwareScrollView>
    </View>
  )
}

/**
 * The body of a dialog or a sheet. It is as high as its content, and scrolls if the window or the keyboard leaves less
 * space.
 */
export function ScrollBody({
  children,
  style,
  onContentSizeChange,
}: Props & Pick<ScrollViewProps, 'onContentSizeChange'>) {
  const { frame, scroller, reveal, scrolling } = useScrolling<ScrollView>()
  const keepFieldInView = () => {
    const field = focusedField()
    if (field?.measureInWindow) reveal(field)
  }
  return (
    <View ref={frame} onLayout={keepFieldInView} style={styles.shrinks}>
      <ScrollView
        ref={scroller}
        {...scrolling}
        alwaysBounceVertical={false}
        onContentSizeChange={onContentSizeChange}
        contentContainerStyle={style}
      >
        <Reveal value={reveal}>{children}</Reveal>
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  shrinks: { flexShrink: 1 },
  // With `display: flex`, browsers lay out the whole form again at every key press.
  block: { display: 'block' } as object,
  centred: { marginHorizontal: 'auto' },
  body: {
    width: '100%',
    maxWidth: size.formWidth,
    alignSelf: 'center',
    gap: space.l,
    paddingHorizontal: space.xl,
    paddingTop: space.l,
  },
})
