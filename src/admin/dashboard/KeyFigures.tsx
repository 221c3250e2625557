import { StyleSheet, View } from 'react-native'
import { showCount, showRate } from '@/app/figures'
import { strings } from '@/app/strings'
import { color, fontSize, space } from '@/app/theme'
import { Ring } from '@/app/widgets/Ring'
import { Text } from '@/app/widgets/Text'
import type { KpiData } from '@/services/systemActivity'
import { figure } from './activity'

const gold = { color: color.themeGold, trackColor: color.themeLightGold }
const sky = { color: color.themeSkyBlue, trackColor: color.themeLightSkyBlue }
const blue = { color: color.themeBlue, trackColor: color.themeLightBlue }

type KeyFigure = {
  caption: string
  field: keyof KpiData
  tones: { color: string; trackColor: string }
  isRate?: boolean
}

const lines: KeyFigure[][] = [
  [
    { caption: strings.MessagesSent, field: 'messageSent', tones: gold },
    { caption: 'Messages Received', field: 'messageRecieve', tones: sky },
    { caption: 'Calls Received', field: 'callRecieve', tones: sky },
  ],
  [
    { caption: strings.ResponseRate, field: 'responseRate', tones: blue, isRate: true },
    { caption: strings.OptOutRate, field: 'optOutRate', tones: blue, isRate: true },
    { caption: 'Invalid Numbers', field: 'invalidNumber', tones: sky },
  ],
]

/** Two rows of rings, side by side if there is room. The ring for calls is hidden if the account received none. */
export const KeyFigures = ({ kpiData }: { kpiData: KpiData }) => (
  <View style={styles.lines}>
    {lines.map((line, index) => (
      <View key={index} style={styles.line}>
        {line
          .filter(({ field }) => field !== 'callRecieve' || figure(kpiData[field]) >= 1)
          .map((each) => (
            <Gauge key={each.field} {...each} value={figure(kpiData[each.field])} />
          ))}
      </View>
    ))}
  </View>
)

const RING = { size: 80, thickness: 6 }

function Gauge({ caption, tones, isRate, value }: KeyFigure & { value: number }) {
  const text = isRate ? showRate(value) : showCount(value)
  // A long figure shrinks until it fits into its ring.
  const fitting = Math.min(fontSize.small, (RING.size * 1.25) / text.length)
  return (
    <View style={styles.gauge}>
      <Ring {...RING} {...tones} share={isRate ? Math.trunc(value) / 100 : 1} label={`${caption}: ${text}`}>
        <Text as="title" style={{ fontSize: fitting }}>
          {text}
        </Text>
      </Ring>
      <Text as="small" aria-hidden style={styles.caption}>
        {caption}
      </Text>
    </View>
  )
}

const styles = StyleSheet.create({
  lines: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space.l, marginHorizontal: -space.s },
  line: { flexGrow: 1, flexShrink: 1, flexBasis: 330, flexDirection: 'row' },
  gauge: { flex: 1, alignItems: 'center', gap: space.s },
  caption: { color: color.gray, textAlign: 'center' },
})
