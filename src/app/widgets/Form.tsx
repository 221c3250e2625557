import { createContext, useContext, useRef, type ReactNode } from 'react'
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewRef } from 'react-native-keyboard-controller'
import { size, space } from '@/app/theme'

const Reveal = createContext<(opened: View) => void>(() => undefined)

/** A function that scrolls the surrounding form until the given view can be seen whole. */
export const useReveal = () => useContext(Reveal)

type Props = { children: ReactNode; style?: StyleProp<ViewStyle> }

/** The scrolling body of a form. The field that is typed in stays above the keyboard. */
export function FormBody({ children, style }: Props) {
  const frame = useRef<View>(null)
  const scroller = useRef<KeyboardAwareScrollViewRef>(null)
  const offset = useRef(0)

  const reveal = (opened: View) =>
    frame.current?.measureInWindow((_x, top, _width, height) =>
      opened.measureInWindow((_left, openedTop, _openedWidth, openedHeight) => {
        const below = openedTop + openedHeight + space.l - (top + height)
        const above = openedTop - space.l - top
        const way = below > 0 ? below : Math.min(0, above)
        if (way !== 0) scroller.current?.scrollTo({ y: offset.current + way, animated: true })
      }),
    )

  return (
    <View ref={frame} style={styles.frame}>
      <KeyboardAwareScrollView
        ref={scroller}
        bottomOffset={space.xl}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => {
          offset.current = nativeEvent.contentOffset.y
        }}
        contentContainerStyle={[styles.body, style]}
      >
        <Reveal value={reveal}>{children}</Reveal>
      </KeyboardAwareScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  body: {
    width: '100%',
    maxWidth: size.formWidth,
    alignSelf: 'center',
    gap: space.l,
    paddingHorizontal: space.xl,
    paddingVertical: space.l,
  },
})
