import { BottomSheetModal, BottomSheetScrollView, type BottomSheetBackdropProps } from '@gorhom/bottom-sheet'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import Animated, { Easing, interpolate, useAnimatedStyle } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { color, motion, radius, space } from '@/app/theme'
import { IconButton } from './IconButton'
import { useBackAction } from './Overlay'
import { Text } from './Text'

type Props = {
  open: boolean
  /** What the sheet is about, such as the customer's name */
  title?: string
  /** Called once the sheet has gone, however that came about. */
  onClosed: () => void
  /** Given a function that closes the sheet */
  children: (close: () => void) => ReactNode
}

/**
 * Slides up from the bottom, as high as its content. It closes by its cross, by dragging it down and by the back
 * action, but not by a tap beside it.
 */
export const Sheet = ({ open, ...rest }: Props) => (open ? <OpenSheet {...rest} /> : null)

function OpenSheet({ title, onClosed, children }: Omit<Props, 'open'>) {
  const sheet = useRef<BottomSheetModal>(null)
  const [shown, setShown] = useState(false)
  const { bottom } = useSafeAreaInsets()
  const { width, height } = useWindowDimensions()
  const side = Math.max(0, (width - MAX_WIDTH) / 2)

  useEffect(() => sheet.current?.present(), [])

  const close = () => sheet.current?.dismiss({ duration: motion.sheetOut })

  return (
    <BottomSheetModal
      ref={sheet}
      enableDynamicSizing
      maxDynamicContentSize={height * 0.92}
      enablePanDownToClose
      handleComponent={null}
      animationConfigs={slideIn}
      backdropComponent={Backdrop}
      backgroundStyle={styles.background}
      style={{ marginHorizontal: side }}
      onAnimate={(_from, to) => setShown(to >= 0)}
      onDismiss={onClosed}
    >
      <BottomSheetScrollView bounces={false} contentContainerStyle={{ paddingBottom: bottom + space.l }}>
        {shown && <ClosesOnBack onBack={close} />}
        <View style={styles.header}>
          <Text as="strongName" numberOfLines={1} accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
          <IconButton icon="close" type="material" size={26} label="Close" onPress={close} style={styles.close} />
        </View>
        <Content close={close}>{children}</Content>
      </BottomSheetScrollView>
    </BottomSheetModal>
  )
}

const Content = ({ children, close }: Pick<Props, 'children'> & { close: () => void }) => children(close)

const MAX_WIDTH = 480

const slideIn = { duration: motion.sheetIn, easing: Easing.out(Easing.cubic) }

function ClosesOnBack({ onBack }: { onBack: () => void }) {
  useBackAction(onBack)
  return null
}

/** Takes every touch from the first moment on: a quick tap beside the sheet must not reach the screen below. */
function Backdrop({ animatedIndex, style }: BottomSheetBackdropProps) {
  const fade = useAnimatedStyle(() => ({ opacity: interpolate(animatedIndex.get(), [-1, 0], [0, 1], 'clamp') }))
  return <Animated.View style={[style, styles.backdrop, fade]} />
}

const styles = StyleSheet.create({
  backdrop: { backgroundColor: color.modalBg },
  background: { borderRadius: 0, borderTopLeftRadius: radius.l, borderTopRightRadius: radius.l },
  header: { height: 56, justifyContent: 'center', paddingHorizontal: 56 },
  title: { textAlign: 'center' },
  close: { position: 'absolute', right: space.s, top: 6 },
})
