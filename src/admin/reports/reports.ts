import { dayFromToday, SERVER_DAY, serverTime, substractMonths } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { unlessBusy } from '@/calls/runCall'
import type { RowAction } from '@/frames/rowActions'
import type { Endpoint } from '@/services/endpoints'
import {
  getClientBillingTransactionHistory,
  getCreditUsageReportForClient,
  getFundReportsForTheClient,
  type BillingTransaction,
  type CreditUsageEntry,
  type FundUsageEntry,
  type Period,
} from '@/services/payments'
import type { ServiceResult } from '@/services/send'
import type { DateRange } from './FilterView'
import { openFile, type FileType } from './openFile'

export type Pair = [label: string, value: string | number | null | undefined]

/** Describes a report: a list of entries for a range of days, which can be exported. */
export type Report<T> = {
  key: string
  title: string
  load: (period: Period) => Promise<ServiceResult<T[]>>
  /** The dates at first. A report without them shows all time, and users can clear its dates. */
  firstRange?: () => DateRange
  lines: (entry: T) => Pair[][]
  actions?: (entry: T) => RowAction[]
  /** The entry's name in the titles of its menu */
  nameOf?: (entry: T) => string
  exports: Record<FileType, Endpoint>
  /** The toast while a file is fetched */
  downloading: string
  empty: string
}

/** Parses only the day of a time, because the server writes hours both with and without "PM". */
const dayOf = (time?: string | null) => serverTime(time?.trim().split(/[ T]/)[0])

const showDay = (time?: string | null) => dayOf(time)?.format('MM/DD/YYYY')

/** Downloads the invoice of an unpaid month, or the receipt of a paid one. */
function monthDocument({ date, status }: BillingTransaction): RowAction[] {
  const day = dayOf(date)
  if (!day) return []
  const [title, endpoint] =
    status === 'OUT_STANDING'
      ? (['Download Invoice', 'getMonthWiseInvoice'] as const)
      : (['Download Receipt', 'getMonthWiseReceipt'] as const)
  const month = { month: day.format('MM'), year: day.format('YYYY') }
  const run = unlessBusy(() => openFile(endpoint, month, 'PDF', history.downloading))
  return [{ key: 'DOWNLOAD', icon: 'download', side: 'right', title, run }]
}

export const history: Report<BillingTransaction> = {
  key: 'history',
  title: strings.BillingHistory,
  load: getClientBillingTransactionHistory,
  lines: ({ date, amount, status, description }) => [
    [[strings.Date, showDay(date)]],
    [[strings.Amount, amount || '']],
    [[strings.Status, status]],
    [[strings.Description, description]],
  ],
  actions: monthDocument,
  nameOf: ({ date }) => dayOf(date)?.format('MMMM YYYY') ?? '',
  exports: { CSV: 'downloadBillingTransactionCsv', PDF: 'downloadBillingTransactionPdf' },
  downloading: 'Downloading...',
  empty: 'No transactions',
}

const usage = {
  firstRange: () => ({ from: substractMonths(new Date(), 1, SERVER_DAY), to: dayFromToday(0) }),
  downloading: 'Donwloading...',
  empty: 'Nothing was bought or spent',
}

const sums = ({ amount, balance }: CreditUsageEntry | FundUsageEntry): Pair[] => [
  [strings.Amount, amount || 0],
  [strings.Balance, balance || 0],
]

export const creditUsage: Report<CreditUsageEntry> = {
  ...usage,
  key: 'creditUsage',
  title: `${strings.Credit} ${strings.Usage}`,
  load: getCreditUsageReportForClient,
  lines: (entry) => [
    [
      [strings.Date, showDay(entry.dateTime)],
      [strings.Transaction, entry.transaction],
    ],
    sums(entry),
    [
      [strings.ExpirationDate, entry.expirationDate],
      ['Campaign Type', entry.campaignType],
    ],
    [[strings.CampaignName, entry.campaignName]],
  ],
  exports: { CSV: 'downloadCreditUsageReportsForTheClientCsv', PDF: 'downloadCreditUsageReportsForTheClientPdf' },
}

export const fundUsage: Report<FundUsageEntry> = {
  ...usage,
  key: 'fundUsage',
  title: `${strings.Fund} ${strings.Usage}`,
  load: getFundReportsForTheClient,
  lines: (entry) => [
    [
      [strings.Date, showDay(entry.dateTime)],
      [strings.Transaction, entry.paymentType],
    ],
    sums(entry),
    [
      [strings.UserName, entry.username],
      [strings.UsedFor, entry.myCampaignType],
    ],
    [[strings.Comments, entry.comments]],
  ],
  exports: { CSV: 'downloadFundReportsForTheClientCsv', PDF: 'downloadFundReportsForTheClientPdf' },
}
