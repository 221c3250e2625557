import { StyleSheet } from 'react-native'
import Svg, { Path } from 'react-native-svg'
import { radius } from '@/app/theme'
import type { Series } from './activity'

export const PLOT_HEIGHT = 200

/** The space around the plot, so that dots on its edges aren't cut off */
export const MARGIN = { x: 6, y: 10 }

/** Bars are paler than lines, so that a line stays visible where it crosses them. */
export const paintOf = ({ isLine, color }: Series) => (isLine ? color : `${color}99`)

type Props = {
  series: Series[]
  /** The value that reaches the top of the plot */
  highest: number
  dayWidth: number
  /** The index of the first day to render */
  from: number
  /** The index after the last day to render */
  to: number
}

/** Renders some days of a chart: bars side by side, with lines above them. Each series is a single path, for speed. */
export function Plot({ series, highest, dayWidth, from, to }: Props) {
  const [bars, lines] = [series.filter(({ isLine }) => !isLine), series.filter(({ isLine }) => isLine)]
  const barWidth = Math.min(20, (dayWidth * 0.8) / Math.max(1, bars.length))
  const yOf = (value: number) => rounded(PLOT_HEIGHT * (1 - value / highest))

  const barsPath = ({ values }: Series, place: number) =>
    values.slice(from, to).map((value, index) => {
      const middle = (from + index + 0.5) * dayWidth
      return barPath(middle + (place - bars.length / 2) * barWidth, yOf(value), barWidth)
    })

  // Lines continue to the next day on both sides, so that they don't end before the edge of the drawing.
  const first = Math.max(0, from - 1)
  const pointsOf = ({ values }: Series) =>
    values.slice(first, to + 1).map((value, index) => `${rounded((first + index + 0.5) * dayWidth)} ${yOf(value)}`)

  const left = from * dayWidth - MARGIN.x
  const width = (to - from) * dayWidth + 2 * MARGIN.x
  const height = PLOT_HEIGHT + 2 * MARGIN.y
  return (
    <Svg
      width={width}
      height={height}
      viewBox={`${left} ${-MARGIN.y} ${width} ${height}`}
      style={[styles.drawing, { left }]}
    >
      {bars.map((each, place) => (
        <Path key={each.code} d={barsPath(each, place).join('')} fill={paintOf(each)} />
      ))}
      {lines.map((each) => (
        <Path
          key={each.code}
          d={`M${pointsOf(each).join('L')}`}
          fill="none"
          stroke={each.color}
          strokeWidth={Math.min(2.8, dayWidth / 5)}
        />
      ))}
      {lines.map((each) => (
        <Path
          key={each.code}
          d={pointsOf(each)
            .map((point) => dotPath(point, Math.min(4, dayWidth / 4)))
            .join('')}
          fill={each.color}
        />
      ))}
    </Svg>
  )
}

/** Rounds to two decimals, which keeps the path short. */
const rounded = (value: number) => Math.round(value * 100) / 100

/** The outline of a bar, with two rounded corners at its top */
function barPath(left: number, top: number, width: number) {
  const height = PLOT_HEIGHT - top
  if (height <= 0) return ''
  const corner = rounded(Math.min(radius.s, width / 2, height))
  const arc = (down: number) => `a${corner} ${corner} 0 0 1 ${corner} ${down}`
  return `M${rounded(left)} ${PLOT_HEIGHT}V${rounded(top + corner)}${arc(-corner)}h${rounded(width - 2 * corner)}${arc(corner)}V${PLOT_HEIGHT}Z`
}

const dotPath = (middle: string, size: number) =>
  `M${middle}m${-size} 0a${size} ${size} 0 1 0 ${2 * size} 0a${size} ${size} 0 1 0 ${-2 * size} 0Z`

const styles = StyleSheet.create({ drawing: { position: 'absolute', top: 0 } })
