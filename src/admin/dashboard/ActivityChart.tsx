import { useRef, useState } from 'react'
import { Platform, Pressable, ScrollView, StyleSheet, View, type LayoutChangeEvent } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { showCount } from '@/app/figures'
import { color, fontStyle, radius, shadow, space, type } from '@/app/theme'
import { Text, textGrowth } from '@/app/widgets/Text'
import { axisStep, showDay, type DashboardChartData, type Series } from './activity'
import { MARGIN, paintOf, Plot, PLOT_HEIGHT } from './Plot'

const SECTIONS = 4

/** The least width of a day. If the days don't fit, the chart scrolls. */
const NARROWEST_DAY = 6
const DATE_WIDTH = 72
const MARKER_WIDTH = 180
const MOST_ZOOM = 8

/** Shows bars, with lines above them. Tapping a day shows its figures, and pinching makes the days wider. */
export function ActivityChart({ days, series: all }: DashboardChartData) {
  const series = Platform.OS === 'android' ? all.filter(({ isLine }) => isLine) : all
  const [room, setRoom] = useState(0)
  const [zoom, setZoom] = useState(1)
  /** The tapped day, and how far the chart was scrolled when it was tapped */
  const [touched, setTouched] = useState<{ day: number; viewLeft: number }>()
  /** The scroll position, rounded down to a multiple of the visible width */
  const [scrolled, setScrolled] = useState(0)
  const scrolledExactly = useRef(0)
  const pressedX = useRef(0)

  if (series.length === 0) return <Text style={styles.nothing}>Nothing to chart</Text>

  const step = axisStep(Math.max(...series.flatMap(({ values }) => values)), SECTIONS)
  const dayWidth = Math.max(NARROWEST_DAY, (room / days.length) * zoom)
  const width = dayWidth * days.length
  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onChange(({ scaleChange }) => setZoom((now) => Math.min(MOST_ZOOM, Math.max(1, now * scaleChange))))

  // Only renders the visible days, and as many on both sides. Android can't render a long zoomed chart as one bitmap.
  const left = Math.min(scrolled, width - room)
  const from = Math.max(0, Math.floor((left - room) / dayWidth))
  const to = Math.min(days.length, Math.ceil((left + 3 * room) / dayWidth))

  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    setRoom(nativeEvent.layout.width - 2 * MARGIN.x)
    // When a tablet is turned, the chart scrolls, and the tapped day's figures could end outside it.
    setTouched(undefined)
  }

  const onPress = () => {
    const day = Math.min(days.length - 1, Math.floor(pressedX.current / dayWidth))
    setTouched(day === touched?.day ? undefined : { day, viewLeft: scrolledExactly.current })
  }

  return (
    <>
      <View accessible role="img" aria-label={summaryOf(days, series)} style={styles.chart}>
        <Axis step={step} />
        <GestureDetector gesture={pinch} touchAction="manipulation">
          <View style={styles.fill} onLayout={onLayout}>
            {room > 0 && (
              <ScrollView
                horizontal
                tabIndex={width > room + 1 ? 0 : -1}
                alwaysBounceHorizontal={false}
                scrollEventThrottle={16}
                onScroll={({ nativeEvent }) => {
                  scrolledExactly.current = nativeEvent.contentOffset.x
                  setScrolled(Math.floor(nativeEvent.contentOffset.x / room) * room)
                }}
              >
                <View style={[styles.plot, { width }]}>
                  {touched && <View style={[styles.touched, { left: touched.day * dayWidth, width: dayWidth }]} />}
                  <GridLines />
                  <Plot series={series} highest={step * SECTIONS} dayWidth={dayWidth} from={from} to={to} />
                  <Dates days={days} dayWidth={dayWidth} />
                  {touched && <Marker days={days} series={series} {...touched} viewWidth={room} dayWidth={dayWidth} />}
                  <Pressable
                    tabIndex={-1}
                    onPressIn={({ nativeEvent }) => (pressedX.current = nativeEvent.locationX)}
                    onPress={onPress}
                    style={StyleSheet.absoluteFill}
                  />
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
    `Chart from ${showDay(days[0])} to ${showDay(days.at(-1))}`,
    ...series.map(
      ({ title, values }) => `${title}: ${showCount(values.reduce((sum, value) => sum + value, 0))} in all`,
    ),
  ].join('. ')

const sections = Array.from({ length: SECTIONS + 1 }, (_, section) => section)

/** The horizontal lines of the chart. The lowest one is the axis. */
const GridLines = () =>
  sections.map((section) => (
    <View
      key={section}
      style={[styles.rule, { top: MARGIN.y + (section / SECTIONS) * PLOT_HEIGHT }, section === SECTIONS && styles.base]}
    />
  ))

/** The figures beside the lines. They stay in place while the days scroll. */
const Axis = ({ step }: { step: number }) => (
  <View style={styles.axis}>
    <View style={styles.captionPlace}>
      <Text as="small" style={styles.caption}>
        Texts/Calls
      </Text>
    </View>
    <View style={styles.figures}>
      {sections.map((section) => (
        <Text key={section} as="small" style={styles.hint}>
          {showCount(step * (SECTIONS - section))}
        </Text>
      ))}
    </View>
  </View>
)

/** Shows as many dates as fit, each centred below its day. */
function Dates({ days, dayWidth }: { days: string[]; dayWidth: number }) {
  const width = DATE_WIDTH * textGrowth()
  const every = Math.ceil((width + space.xs) / dayWidth)
  const skipped = Math.max(0, Math.ceil(width / 2 / dayWidth - 0.5))
  // Days that remain after the last date are split between both ends, so that the dates are centred.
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
          style={[styles.date, { left: (index + 0.5) * dayWidth - width / 2, width }]}
        >
          {showDay(day)}
        </Text>
      ),
  )
}

type MarkerProps = DashboardChartData & Record<'day' | 'dayWidth' | 'viewLeft' | 'viewWidth', number>

/** The figures of the tapped day, shown beside it on the side with more room, and within the visible part of the chart */
function Marker({ days, series, day, dayWidth, viewLeft, viewWidth }: MarkerProps) {
  const isInLeftHalf = day * dayWidth - viewLeft < viewWidth / 2
  const beside = isInLeftHalf ? (day + 1) * dayWidth + space.xs : day * dayWidth - MARKER_WIDTH - space.xs
  const left = Math.max(viewLeft, Math.min(beside, viewLeft + viewWidth - MARKER_WIDTH))
  return (
    <View style={[styles.marker, { left }]}>
      <Text as="smallStrong">{showDay(days[day])}</Text>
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
  axis: { flexDirection: 'row', height: PLOT_HEIGHT + LINE, marginTop: MARGIN.y - LINE / 2, paddingRight: space.s },
  captionPlace: { width: LINE + space.xs, alignItems: 'center', justifyContent: 'center' },
  caption: {
    width: PLOT_HEIGHT,
    textAlign: 'center',
    color: color.hint,
    fontStyle: fontStyle.italic,
    transform: [{ rotate: '-90deg' }],
  },
  figures: { alignItems: 'flex-end', justifyContent: 'space-between' },
  hint: { color: color.hint },
  plot: { height: MARGIN.y + PLOT_HEIGHT + space.s + LINE, marginHorizontal: MARGIN.x },
  rule: { position: 'absolute', left: -MARGIN.x, right: -MARGIN.x, height: 1, backgroundColor: color.hairline },
  base: { backgroundColor: color.themeDarkGray },
  date: { position: 'absolute', bottom: 0, textAlign: 'center', color: color.hint },
  touched: { position: 'absolute', top: MARGIN.y, height: PLOT_HEIGHT, backgroundColor: color.themeLightBlue2 },
  marker: {
    position: 'absolute',
    top: MARGIN.y,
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
