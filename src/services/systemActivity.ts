import type { Sparse } from './records'
import { get, ofClients } from './send'

/** Days as "M/DD/YYYY", the metrics' codes with commas between them, and an office's id or "all". */
export type SystemActivityQuery = { fromDate: string; toDate: string; metrics: string; officeId: string }

export type KpiData = Sparse<
  Record<
    'messageSent' | 'messageRecieve' | 'callRecieve' | 'responseRate' | 'optOutRate' | 'invalidNumber',
    number | string
  >
>

export type ActivityCell = string | number | null

/** The table has a header, a row for each day, and a closing row. */
export type SystemActivityReport = Sparse<{ systemActivityTable: (ActivityCell[] | null)[]; kpiData: KpiData }>

export const getSystemActivityData = (query: SystemActivityQuery) =>
  get<SystemActivityReport>('getSystemActivityTable', { ...query, ...ofClients() })
