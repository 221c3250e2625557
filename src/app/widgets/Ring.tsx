import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg, { Circle } from 'react-native-svg'

type Props = {
  /** How much of it is filled, from 0 to 1 */
  share: number
  size: number
  thickness: number
  color: string
  trackColor: string
  /** What it says, for those who can't see it */
  label: string
  children: ReactNode
}

/** A gauge that fills clockwise from the top, around a figure. */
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
