import type { Sparse } from './records'
import { get, ofClients } from './send'

/** Days as "M/DD/YYYY", metric codes joined by commas, and an office's id or "all". */
export type SystemActivityQuery = { fromDate: string; toDate: string; metrics: string; officeId: string }

export type KpiData = Sparse<
  Record<
    'messageSent' | 'messageRecieve' | 'callRecieve' | 'responseRate' | 'optOutRate' | 'invalidNumber',
    number | string
  >
>

export type ActivityCell = string | number | null

/** The table's rows are a header, one row per day and a summary. */
export type SystemActivityReport = Sparse<{ systemActivityTable: (ActivityCell[] | null)[]; kpiData: KpiData }>

export const getSystemActivityData = (query: SystemActivityQuery) =>
  get<SystemActivityReport>('getSystemActivityTable', { ...query, ...ofClients() })
