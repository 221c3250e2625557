import { StyleSheet, View } from 'react-native'
import Svg, { Circle } from 'react-native-svg'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'

const SIDE = 34
const ring = { cx: SIDE / 2, cy: SIDE / 2, r: 15, strokeWidth: 3, fill: 'none' }
const around = 2 * Math.PI * ring.r

/** A ring that fills as the text grows, around the number of characters that are left. */
export function CharactersLeft({ used, limit }: { used: number; limit: number }) {
  const isOver = used > limit
  return (
    <View role="img" aria-label={`${limit - used} characters left`} style={styles.gauge}>
      <Svg width={SIDE} height={SIDE} style={styles.ring}>
        <Circle {...ring} stroke={color.hairline} />
        <Circle
          {...ring}
          stroke={isOver ? color.redStrong : color.themeBlue}
          strokeDasharray={around}
          strokeDashoffset={around * Math.max(0, 1 - used / limit)}
        />
      </Svg>
      <Text as="smallStrong" style={{ color: isOver ? color.redStrong : color.blueText }}>
        {limit - used}
      </Text>
    </View>
  )
}

const styles = StyleSheet.create({
  gauge: { width: SIDE, height: SIDE, alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
})
