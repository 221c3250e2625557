import { useState } from 'react'
import { Platform, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { BarChart } from 'react-native-gifted-charts'
import { showCount } from '@/app/figures'
import { color, fontStyle, radius, shadow, space, type } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import { axisStep, type DashboardChartData, type Series } from './activity'

const HEIGHT = 200
const SECTIONS = 4

/** The library leaves this much room above its highest rule. */
const HEADROOM = 10

/** Beside the first and the last day, so that their points are whole. */
const MARGIN = 6

/** Narrower days can't be told apart: the chart scrolls instead. */
const NARROWEST_DAY = 6
const DATE_WIDTH = 72
const MARKER_WIDTH = 180
const MOST_ZOOM = 8

/** Bars with lines over them. A touch tells a day's figures, a pinch stretches the days. */
export function ActivityChart({ days, series: all }: DashboardChartData) {
  const series = Platform.OS === 'android' ? all.filter(({ isLine }) => isLine) : all
  const [room, setRoom] = useState(0)
  const [zoom, setZoom] = useState(1)
  const [touched, setTouched] = useState<number>()

  if (series.length === 0) return <Text style={styles.nothing}>Nothing to chart</Text>

  const step = axisStep(Math.max(...series.flatMap(({ values }) => values)), SECTIONS)
  const dayWidth = Math.max(NARROWEST_DAY, (room / days.length) * zoom)
  const width = dayWidth * days.length
  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onChange(({ scaleChange }) => setZoom((now) => Math.min(MOST_ZOOM, Math.max(1, now * scaleChange))))

  return (
    <>
      <View accessible role="img" aria-label={summaryOf(days, series)} style={styles.chart}>
        <Axis step={step} />
        <GestureDetector gesture={pinch} touchAction="manipulation">
          <View style={styles.fill} onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width - 2 * MARGIN)}>
            {room > 0 && (
              <ScrollView horizontal tabIndex={width > room + 1 ? 0 : -1} alwaysBounceHorizontal={false}>
                <View style={[styles.plot, { width }]}>
                  {touched !== undefined && (
                    <View style={[styles.touched, { left: touched * dayWidth, width: dayWidth }]} />
                  )}
                  <View style={styles.canvas}>
                    <Plot days={days} series={series} dayWidth={dayWidth} step={step} />
                  </View>
                  <Dates days={days} dayWidth={dayWidth} />
                  {touched !== undefined && <Marker days={days} series={series} day={touched} dayWidth={dayWidth} />}
                  <View style={styles.touches}>
                    {days.map((day, index) => (
                      <Pressable
                        key={index}
                        testID={day}
                        tabIndex={-1}
                        onPress={() => setTouched(index === touched ? undefined : index)}
                        style={styles.fill}
                      />
                    ))}
                  </View>
                </View>
              </ScrollView>
            )}
          </View>
        </GestureDetector>
      </View>
      <View style={styles.legend}>
        {series.map((each) => (
          <Key key={each.code} of={each} text={each.title} />
        ))}
      </View>
    </>
  )
}

const summaryOf = (days: string[], series: Series[]) =>
  [
    `Chart from ${days[0]} to ${days.at(-1)}`,
    ...series.map(
      ({ title, values }) => `${title}: ${showCount(values.reduce((sum, value) => sum + value, 0))} in all`,
    ),
  ].join('. ')

/** Bars are paler, so that a line stays clear where it crosses them. */
const paintOf = (series: Series) => (series.isLine ? series.color : `${series.color}99`)

type PlotProps = DashboardChartData & { dayWidth: number }

/** The library knows no groups: a day is its bars and a gap, and the lines are told to stride from day to day. */
function Plot({ days, series, dayWidth, step }: PlotProps & { step: number }) {
  const bars = series.filter(({ isLine }) => !isLine)
  const [first, second] = series.filter(({ isLine }) => isLine)
  const count = Math.max(1, bars.length)
  const barWidth = Math.min(20, (dayWidth * 0.8) / count)
  const gap = dayWidth - barWidth * count
  const start = MARGIN + gap / 2
  // The library pads two nested views by `initialSpacing`. Browsers add the outer one to all that is drawn, phones don't.
  const drift = Platform.OS === 'web' ? start / 2 : 0

  const data = days.flatMap((_, day) =>
    Array.from({ length: count }, (_, bar) => ({
      value: bars[bar]?.values[day] ?? 0,
      frontColor: bars[bar] ? paintOf(bars[bar]) : color.transparent,
      spacing: bar === count - 1 ? gap : 0,
    })),
  )
  const pointsOf = (line?: Series) => line?.values.map((value) => ({ value }))
  const lookOf = (line?: Series) => ({
    color: line?.color,
    dataPointsColor: line?.color,
    thickness: Math.min(2.8, dayWidth / 5),
    dataPointsRadius: Math.min(4, dayWidth / 4),
    spacing: dayWidth - barWidth,
    initialSpacing: MARGIN + (dayWidth - barWidth) / 2 - drift,
    endIndex: days.length - 1,
  })

  return (
    <BarChart
      data={data}
      width={dayWidth * days.length + 2 * MARGIN}
      height={HEIGHT}
      maxValue={step * SECTIONS}
      noOfSections={SECTIONS}
      barWidth={barWidth}
      initialSpacing={start - drift}
      endSpacing={0}
      barBorderTopLeftRadius={Math.min(radius.s, barWidth / 2)}
      barBorderTopRightRadius={Math.min(radius.s, barWidth / 2)}
      showLine={Boolean(first)}
      lineData={pointsOf(first)}
      lineConfig={lookOf(first)}
      lineData2={pointsOf(second)}
      lineConfig2={lookOf(second)}
      hideYAxisText
      yAxisLabelWidth={0}
      yAxisThickness={0}
      rulesType="solid"
      rulesColor={color.hairline}
      xAxisColor={color.themeDarkGray}
      disableScroll
      disablePress
    />
  )
}

/** It stays in place while the days scroll. */
const Axis = ({ step }: { step: number }) => (
  <View style={styles.axis}>
    <View style={styles.captionPlace}>
      <Text as="small" style={styles.caption}>
        Texts/Calls
      </Text>
    </View>
    <View style={styles.figures}>
      {Array.from({ length: SECTIONS + 1 }, (_, section) => (
        <Text key={section} as="small" style={styles.hint}>
          {showCount(step * (SECTIONS - section))}
        </Text>
      ))}
    </View>
  </View>
)

/** As many dates as have room, each under the middle of its day. */
function Dates({ days, dayWidth }: Omit<PlotProps, 'series'>) {
  const every = Math.ceil((DATE_WIDTH + space.xs) / dayWidth)
  const skipped = Math.max(0, Math.ceil(DATE_WIDTH / 2 / dayWidth - 0.5))
  // What is left over is shared between both ends.
  const first = skipped + Math.floor((Math.max(0, days.length - 1 - 2 * skipped) % every) / 2)
  return days.map(
    (day, index) =>
      index >= first &&
      index < days.length - skipped &&
      (index - first) % every === 0 && (
        <Text
          key={index}
          as="small"
          numberOfLines={1}
          style={[styles.date, { left: (index + 0.5) * dayWidth - DATE_WIDTH / 2 }]}
        >
          {day}
        </Text>
      ),
  )
}

/** Beside the touched day, on the side that has more room. */
function Marker({ days, series, day, dayWidth }: PlotProps & { day: number }) {
  const beside = day < days.length / 2 ? (day + 1) * dayWidth + space.xs : day * dayWidth - MARKER_WIDTH - space.xs
  const left = Math.max(0, Math.min(beside, days.length * dayWidth - MARKER_WIDTH))
  return (
    <View style={[styles.marker, { left }]}>
      <Text as="smallStrong">{days[day]}</Text>
      {series.map((each) => (
        <Key key={each.code} of={each} text={`${each.title}: ${showCount(each.values[day] ?? 0)}`} />
      ))}
    </View>
  )
}

const Key = ({ of, text }: { of: Series; text: string }) => (
  <View style={styles.key}>
    <View style={[styles.swatch, of.isLine && styles.stroke, { backgroundColor: paintOf(of) }]} />
    <Text as="small" style={styles.keyText}>
      {text}
    </Text>
  </View>
)

const LINE = type.small.lineHeight

const styles = StyleSheet.create({
  fill: { flex: 1 },
  nothing: { paddingVertical: 2 * space.xxl, textAlign: 'center', color: color.gray },
  chart: { flexDirection: 'row', marginLeft: -space.s },
  axis: { flexDirection: 'row', height: HEIGHT + LINE, marginTop: HEADROOM - LINE / 2, paddingRight: space.s },
  captionPlace: { width: LINE + space.xs, alignItems: 'center', justifyContent: 'center' },
  caption: {
    width: HEIGHT,
    textAlign: 'center',
    color: color.hint,
    fontStyle: fontStyle.italic,
    transform: [{ rotate: '-90deg' }],
  },
  figures: { alignItems: 'flex-end', justifyContent: 'space-between' },
  hint: { color: color.hint },
  plot: { height: HEADROOM + HEIGHT + space.s + LINE, marginHorizontal: MARGIN },
  canvas: { flex: 1, marginHorizontal: -MARGIN, overflow: 'hidden' },
  date: { position: 'absolute', bottom: 0, width: DATE_WIDTH, textAlign: 'center', color: color.hint },
  touches: { ...StyleSheet.absoluteFill, flexDirection: 'row' },
  touched: { position: 'absolute', top: HEADROOM, height: HEIGHT, backgroundColor: color.themeLightBlue2 },
  marker: {
    position: 'absolute',
    top: HEADROOM,
    width: MARKER_WIDTH,
    gap: space.xs,
    padding: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.hairline,
    backgroundColor: color.white,
    ...shadow.raised,
  },
  legend: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.l, rowGap: space.xs },
  key: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  keyText: { flexShrink: 1, color: color.gray },
  swatch: { width: 10, height: 10, borderRadius: 2 },
  stroke: { height: 3 },
})
