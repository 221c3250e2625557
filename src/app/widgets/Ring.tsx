import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg, { Circle } from 'react-native-svg'

type Props = {
  /** The filled part, from 0 to 1 */
  share: number
  size: number
  thickness: number
  color: string
  trackColor: string
  /** Label for screen readers */
  label: string
  children: ReactNode
}

/** A circular gauge that fills clockwise from the top. `children` are shown in the middle. */
export function Ring({ share, size, thickness, color, trackColor, label, children }: Props) {
  const circle = { cx: size / 2, cy: size / 2, r: (size - thickness) / 2, strokeWidth: thickness, fill: 'none' }
  const around = 2 * Math.PI * circle.r
  return (
    <View accessible role="img" aria-label={label} style={[styles.gauge, { width: size, height: size }]}>
      <Svg width={size} height={size} style={styles.ring}>
        <Circle {...circle} stroke={trackColor} />
        {share > 0 && (
          <Circle
            {...circle}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={around}
            strokeDashoffset={around * Math.max(0, 1 - share)}
          />
        )}
      </Svg>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  gauge: { alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
})
