import dayjs from 'dayjs'
import type { DateRange } from '@/admin/reports/FilterView'
import { dayFromToday, serverTime } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import type { Choice } from '@/app/widgets/choices'
import type { SessionUser } from '@/services/records'
import type { ActivityCell, SystemActivityQuery, SystemActivityReport } from '@/services/systemActivity'

const activityHexColors = [
  '#3366CC',
  '#DC3912',
  '#FF9900',
  '#109618',
  '#990099',
  '#3B3EAC',
  '#0099C6',
  '#DD4477',
  '#66AA00',
  '#B82E2E',
  '#316395',
  '#994499',
  '#22AA99',
  '#AAAA11',
  '#6633CC',
  '#E67300',
  '#8B0707',
  '#329262',
  '#5574A6',
  '#3B3EAC',
] as const

/** Something that the server counts per day, such as texts sent */
export type DashboardActivity = { code: string; title: string; color: string }

export const activitiesOf = ({ terminology }: Pick<SessionUser, 'terminology'>): DashboardActivity[] =>
  (terminology?.metrics ?? []).map(({ metricCode, metricDisplayName }, position) => ({
    code: metricCode ?? '',
    title: metricDisplayName ?? metricCode ?? '',
    color: activityHexColors[position % activityHexColors.length] ?? activityHexColors[0],
  }))

export const ALL_OFFICES: Choice = { id: 'all', title: strings.AllOffices }

/** `timeFrame` is the number of days that was chosen last. Picking the dates by hand doesn't change it. */
export type DashboardFilter = DateRange & { office: Choice; timeFrame: string; metrics: readonly string[] }

export const lastDays = (days: number): DateRange => ({
  from: dayFromToday(-days),
  to: dayFromToday(0),
})

export const toQuery = (filter: DashboardFilter, activities: DashboardActivity[]): SystemActivityQuery => ({
  fromDate: dayjs(filter.from).format('M/DD/YYYY'),
  toDate: dayjs(filter.to).format('M/DD/YYYY'),
  metrics: activities
    .map(({ code }) => code)
    .filter((code) => filter.metrics.includes(code))
    .join(','),
  officeId: filter.office.id,
})

type Rows = SystemActivityReport['systemActivityTable']

/** Leaves out the server's empty rows. */
export const filledRows = (rows: Rows) => (rows ?? []).filter((row): row is ActivityCell[] => Boolean(row?.length))

export type Series = DashboardActivity & { isLine: boolean; values: number[] }
/** `days` have the server's format. Parsing a whole year takes long, so `showDay` parses only the visible ones. */
export type DashboardChartData = { days: string[]; series: Series[] }

export const showDay = (day = '') => serverTime(day)?.format('M/D/YYYY') ?? day

/** Reads a figure, which the server may send as a string with commas. */
export const figure = (cell: ActivityCell | undefined) => Number(String(cell).replaceAll(',', '')) || 0

/**
 * Converts the server's table to chart data, without its header and its closing row, which may be empty. A metric's
 * column is the one with its title.
 */
export function manageChartData(table: Rows, activities: DashboardActivity[]): DashboardChartData {
  const header = table?.[0] ?? []
  const rows = filledRows(table?.slice(1, -1))
  return {
    days: rows.map(([day]) => String(day ?? '')),
    series: activities.flatMap((activity) => {
      const column = header.indexOf(activity.title, 1)
      if (column < 0 || rows.length === 0) return []
      return {
        ...activity,
        isLine: ['it', 'ic'].includes(activity.code),
        values: rows.map((row) => figure(row[column])),
      }
    }),
  }
}

/** Finds a round, whole step with which an axis of so many sections reaches the highest value. */
export function axisStep(highest: number, sections: number) {
  const least = Math.max(1, highest / sections)
  const power = 10 ** Math.floor(Math.log10(least))
  return ([1, 2, 3, 4, 5, 6, 8].find((times) => times * power >= least) ?? 10) * power
}
