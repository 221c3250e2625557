import { useRef, useState } from 'react'
import { Keyboard, StyleSheet, useWindowDimensions, View } from 'react-native'
import ColorPicker, {
  BrightnessSlider,
  colorKit,
  Panel3,
  type ColorFormatsObject,
  type ColorPickerRef,
} from 'reanimated-color-picker'
import { hexToRgb } from '@/app/colors'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { Labelled } from './Fields'
import { Dialog, TwoButtons } from './Overlay'
import { Text } from './Text'
import { Touchable } from './Touchable'

const paintOf = (text: string, otherwise: string) => (text.startsWith('#') && hexToRgb(text) ? text : otherwise)

const hsvOf = (text: string) => colorKit.HSV(text).object(false)

type ModalProps = {
  title: string
  /** The colour that is selected when the dialog opens */
  selColor: string
  onColorChangeComplete: (color: string) => void
  onPressClose: () => void
}

/** A dialog with a colour wheel. It is open while it is rendered. */
export function ColorModal({ title, selColor, onColorChangeComplete, onPressClose }: ModalProps) {
  const start = paintOf(selColor, color.themeBlue)
  const [picked, setPicked] = useState(start)
  const { width, height } = useWindowDimensions()
  const wheel = useRef<ColorPickerRef>(null)
  const spot = useRef(hsvOf(start))

  const pick = ({ hsv }: ColorFormatsObject) => {
    const next = hsvOf(hsv)
    const hasMoved = next.h !== spot.current.h || next.s !== spot.current.s
    spot.current = next
    // At brightness 0 the whole wheel is black. Picking a spot then sets full brightness, so that the user sees its
    // colour.
    if (next.v === 0 && hasMoved) {
      next.v = 100
      wheel.current?.setColor(next, 0)
    }
    setPicked(colorKit.HEX(next).slice(0, 7).toUpperCase())
  }

  const onPressSelect = () => {
    onColorChangeComplete(picked)
    onPressClose()
  }

  return (
    <Dialog
      title={title}
      onClose={onPressClose}
      buttons={
        <TwoButtons
          cancel={{ title: strings.Cancel, onPress: onPressClose }}
          submit={{ title: strings.Select, onPress: onPressSelect }}
        />
      }
    >
      <ColorPicker
        ref={wheel}
        value={start}
        thumbSize={32}
        sliderThickness={28}
        boundedThumb
        onChangeJS={pick}
        onCompleteJS={pick}
        style={[styles.picker, { width: Math.min(280, width - 100, height - 290) }]}
      >
        <Panel3 accessibilityLabel="Color wheel" />
        <BrightnessSlider accessibilityLabel="Brightness" style={styles.slider} />
      </ColorPicker>
      <View style={styles.picked}>
        <Swatch of={picked} />
        <Text as="name">{picked}</Text>
      </View>
    </Dialog>
  )
}

type FieldProps = { title: string; value: string; onChange: (color: string) => void; disabled?: boolean }

/** Shows a colour and its code, such as "#6979CB". Opens the colour wheel to change it. */
export function ColorField({ title, value, onChange, disabled }: FieldProps) {
  const [isOpen, setOpen] = useState(false)

  const onPress = () => {
    Keyboard.dismiss()
    setOpen(true)
  }

  return (
    <Labelled title={title}>
      <Touchable
        accessibilityLabel={value ? `${title}, ${value}` : title}
        disabled={disabled}
        onPress={onPress}
        style={[styles.field, disabled && styles.disabled]}
      >
        <Text>{value}</Text>
        <Swatch of={value} />
      </Touchable>
      {isOpen && (
        <ColorModal
          title={title}
          selColor={value}
          onColorChangeComplete={onChange}
          onPressClose={() => setOpen(false)}
        />
      )}
    </Labelled>
  )
}

const Swatch = ({ of }: { of: string }) => <View style={[styles.swatch, { backgroundColor: of || color.lightGray }]} />

const styles = StyleSheet.create({
  picker: { alignSelf: 'center', gap: space.l },
  slider: { borderRadius: radius.pill },
  picked: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.m },
  swatch: { width: 28, height: 28, borderRadius: radius.pill, borderWidth: 1, borderColor: color.hairline },
  field: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 14,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
  },
  disabled: { backgroundColor: color.themeLightGray },
})
