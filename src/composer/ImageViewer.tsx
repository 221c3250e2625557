import { Image } from 'expo-image'
import { useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'
import { color, motion, radius, space } from '@/app/theme'
import { IconButton } from '@/app/widgets/IconButton'
import { Overlay } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import { kindOf } from './attachments'
import { openFile } from './fileActions'
import { FileButton } from './FileTile'

type Props = { urls: readonly string[]; first: string; onPressOptions: (url: string) => void; onClose: () => void }

/** Shows the files of a message in full screen, one at a time. */
export function ImageViewer({ urls, first, onPressOptions, onClose }: Props) {
  const [place, setPlace] = useState(Math.max(0, urls.indexOf(first)))
  const [broken, setBroken] = useState<string>()
  const { top, bottom, left, right } = useSafeAreaInsets()
  const url = urls[place] ?? first
  const turn = (pages: number) => setPlace(Math.min(urls.length - 1, Math.max(0, place + pages)))
  const offer = () => onPressOptions(url)

  return (
    <Overlay title="Attachment" onClose={onClose}>
      <View style={styles.viewer}>
        <Page key={place} onTurn={turn} onLongPress={offer}>
          {kindOf(url).kind === 'image' && url !== broken ? (
            <Image
              source={url}
              accessibilityLabel="Picture"
              contentFit="contain"
              onError={() => setBroken(url)}
              style={styles.picture}
            />
          ) : (
            <FileButton url={url} size={120} onPress={() => void openFile(url)} />
          )}
        </Page>
        <View style={[styles.bar, { top, left, right }]}>
          <IconButton icon="times" label="Close" {...onDark} onPress={onClose} />
          <IconButton icon="ellipsis-h" label="More" {...onDark} onPress={offer} />
        </View>
        {urls.length > 1 && (
          <View style={[styles.bar, styles.pager, { bottom, left, right }]}>
            <IconButton icon="chevron-left" label="Previous" {...onDark} onPress={() => turn(-1)} />
            <Text as="label" style={styles.place}>
              {place + 1} / {urls.length}
            </Text>
            <IconButton icon="chevron-right" label="Next" {...onDark} onPress={() => turn(1)} />
          </View>
        )}
      </View>
    </Overlay>
  )
}

const MAX_ZOOM = 5
/** How far the user must swipe to get to the next file */
const TURNS_AT = 60

type PageProps = { onTurn: (pages: number) => void; onLongPress: () => void; children: ReactNode }

/** Zooms with a pinch or a double tap. A swipe moves a zoomed picture, or else shows the next or previous file. */
function Page({ onTurn, onLongPress, children }: PageProps) {
  const zoom = useSharedValue(1)
  const x = useSharedValue(0)
  const y = useSharedValue(0)
  const box = useSharedValue({ width: 0, height: 0 })

  /** Animates to a zoom factor, and moves the picture back if it was dragged beyond its edge. */
  function settle(to: number) {
    'worklet'
    const within = (offset: number, side: number) => {
      const room = (side * (to - 1)) / 2
      return withTiming(Math.min(room, Math.max(-room, offset)), { duration: motion.fade })
    }
    zoom.set(withTiming(to, { duration: motion.fade }))
    x.set(within(x.get(), box.get().width))
    y.set(within(y.get(), box.get().height))
  }

  const pinch = Gesture.Pinch()
    .onChange(({ scaleChange }) => zoom.set(Math.min(MAX_ZOOM, Math.max(1, zoom.get() * scaleChange))))
    .onEnd(() => settle(zoom.get()))
  const drag = Gesture.Pan()
    .onChange(({ changeX, changeY }) => {
      x.set(x.get() + changeX)
      if (zoom.get() > 1) y.set(y.get() + changeY)
    })
    .onEnd(({ translationX }) => {
      if (zoom.get() === 1 && Math.abs(translationX) > TURNS_AT) scheduleOnRN(onTurn, -Math.sign(translationX))
      settle(zoom.get())
    })
  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .onStart(() => settle(zoom.get() > 1 ? 1 : 2.5))
  const hold = Gesture.LongPress().onStart(() => scheduleOnRN(onLongPress))

  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: zoom.get() }],
  }))

  return (
    <GestureDetector gesture={Gesture.Race(Gesture.Simultaneous(pinch, drag), doubleTap, hold)}>
      <View style={styles.frame} onLayout={({ nativeEvent }) => box.set(nativeEvent.layout)}>
        <Animated.View style={[styles.page, moved]}>{children}</Animated.View>
      </View>
    </GestureDetector>
  )
}

const styles = StyleSheet.create({
  viewer: { ...StyleSheet.absoluteFill, backgroundColor: color.black },
  frame: { flex: 1, overflow: 'hidden' },
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  picture: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  bar: {
    position: 'absolute',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: space.m,
    pointerEvents: 'box-none',
  },
  pager: { justifyContent: 'center', gap: space.m },
  button: { borderRadius: radius.pill, backgroundColor: color.modalDarkBg },
  place: {
    paddingVertical: space.xs,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    color: color.white,
    backgroundColor: color.modalDarkBg,
  },
})

const onDark = { color: color.white, style: styles.button }
