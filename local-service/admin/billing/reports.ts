import { ledgerOf, type Currency } from '../../blasts/ledger'
import { localDay, localTime } from '../../conversations/records'
import { day, optional, tokenId, whole, type Field } from '../../core/fields'
import { endpoint } from '../../core/http'
import { Refusal } from '../../core/refusals'
import { accountOf, type Client } from '../../core/state'
import { billingOf, monthName } from './account'
import { asCsv, asPdf, type Document } from './documents'

type Period = { fromDate?: string; toDate?: string }
type Entry = Record<string, string | number>

type Report = {
  title: string
  /** The column titles of the CSV and PDF files, by the names of the entries' fields */
  columns: Record<string, string>
  /** Returns the newest entry first. */
  entries: (client: Client, period: Period) => Entry[]
}

const isWithin = (date: string, { fromDate = date, toDate = date }: Period) => date >= fromDate && date <= toDate

const history: Report = {
  title: 'Billing History',
  columns: { date: 'Date', amount: 'Amount', status: 'Status', description: 'Description' },
  entries: (client, period) =>
    billingOf(client)
      .transactions.filter(({ date }) => isWithin(date, period))
      .map((transaction) => ({ ...transaction, amount: transaction.amount.toFixed(2) }))
      .reverse(),
}

const bookings = (client: Client, currency: Currency, period: Period) =>
  ledgerOf(client)
    .filter((entry) => entry.currency === currency && isWithin(localDay(entry.at), period))
    .reverse()

const timeOf = (at: number) => localTime(at).slice(0, 19).replace('T', ' ')

const fundUsage: Report = {
  title: 'Fund Usage',
  columns: {
    dateTime: 'Date',
    paymentType: 'Transaction',
    amount: 'Amount',
    balance: 'Balance',
    username: 'User Name',
    myCampaignType: 'Used For',
    comments: 'Comments',
  },
  entries: (client, period) =>
    bookings(client, 'funds', period).map(
      ({ at, amount, balance, username, campaignType = '', campaignName = '' }) => ({
        dateTime: timeOf(at),
        paymentType: amount > 0 ? 'Added' : 'Spent',
        amount: amount.toFixed(2),
        balance: balance.toFixed(2),
        username,
        myCampaignType: campaignType,
        comments: campaignName,
      }),
    ),
}

const creditUsage: Report = {
  title: 'Credit Usage',
  columns: {
    dateTime: 'Date',
    transaction: 'Transaction',
    amount: 'Amount',
    balance: 'Balance',
    expirationDate: 'Expiration Date',
    campaignType: 'Campaign Type',
    campaignName: 'Campaign Name',
  },
  entries: (client, period) =>
    bookings(client, 'credits', period).map(
      ({ at, amount, balance, expiryDate = '', campaignType = '', campaignName = '' }) => ({
        dateTime: timeOf(at).replace(/^(\d+)-(\d+)-(\d+)/, '$2/$3/$1'),
        transaction: amount > 0 ? 'Purchased' : 'Used',
        amount,
        balance,
        expirationDate: expiryDate,
        campaignType,
        campaignName,
      }),
    ),
}

const documentOf = ({ title, columns, entries }: Report, client: Client, period: Period): Document => ({
  title,
  subtitle: client.company,
  columns: Object.values(columns),
  rows: entries(client, period).map((entry) => Object.keys(columns).map((field) => entry[field] ?? '')),
})

const anyPeriod = { fromDate: optional(day), toDate: optional(day) }
const closedPeriod = { fromDate: day, toDate: day }

/** The two endpoints that download a report as a file. The access token comes in the header only, not in the query. */
const files = (name: string, report: Report, query: typeof anyPeriod) =>
  Object.entries({ Csv: asCsv, Pdf: asPdf }).map(([kind, write]) =>
    endpoint(`GET mossgate/${name}${kind}.json`, {
      query,
      answer: ({ query: period, clients }) => write(documentOf(report, accountOf(clients), period)),
    }),
  )

const pages = (name: string, report: Report, member: string) =>
  endpoint(`GET mossgate/${name}.json`, {
    query: { tokenId, ...closedPeriod, pageNum: whole, pageSize: whole },
    answer: ({ query: { pageNum, pageSize, ...period }, clients }) => ({
      data: {
        [member]: report.entries(accountOf(clients), period).slice((pageNum - 1) * pageSize, pageNum * pageSize),
      },
    }),
  })

const digits = (count: number): Field<string> => ({
  is: `${count} digits`,
  read: (value) => (new RegExp(`^\\d{${count}}$`).test(String(value)) ? String(value) : undefined),
})

const monthDocument = (kind: 'Invoice' | 'Receipt') =>
  endpoint(`GET mossgate/getMonthWise${kind}.json`, {
    query: { month: digits(2), year: digits(4) },
    answer({ query: { month, year }, clients }) {
      const period = { fromDate: `${year}-${month}-01`, toDate: `${year}-${month}-31` }
      const document = documentOf(history, accountOf(clients), period)
      if (document.rows.length === 0) throw new Refusal('Nothing was billed in this month.')
      return asPdf({ ...document, title: `${kind}, ${monthName(new Date(Number(year), Number(month) - 1).getTime())}` })
    },
  })

export const reportEndpoints = [
  endpoint('GET mossgate/getClientBillingTransactionHistory.json', {
    query: { tokenId, ...anyPeriod },
    answer: ({ query, clients }) => ({ data: history.entries(accountOf(clients), query) }),
  }),
  pages('getFundReportsForTheClient', fundUsage, 'textBlastFunds'),
  pages('getCreditUsageReportForClient', creditUsage, 'creditUsageDetails'),
  ...files('downloadBillingTransaction', history, anyPeriod),
  ...files('downloadFundReportsForTheClient', fundUsage, closedPeriod),
  ...files('downloadCreditUsage', creditUsage, closedPeriod),
  monthDocument('Invoice'),
  monthDocument('Receipt'),
]
