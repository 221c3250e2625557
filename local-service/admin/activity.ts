import { ids, optional, tokenId, type Field } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import { isPending, type Customer, type Message } from '../core/state'

type Text = Message & {
  customer: Customer
  /** Whether this is the first message that the customer and the business exchanged on its day */
  opensDay: boolean
}

const reminderCampaign = 2
const longestRangeDays = 731

const isSent = ({ direction }: Text) => direction !== 'INCM'
const isReceived = (text: Text) => !isSent(text)

/** The sample data has no phone calls. Some messages are counted as calls, so that the dashboard has some to show. */
const isCall = (text: Text) => isReceived(text) && text.opensDay && Number(text.customer.phone.slice(-4)) % 3 === 0

const metrics = [
  { metricCode: 'ot', metricDisplayName: 'Outgoing Texts', counts: isSent },
  {
    metricCode: 'ar',
    metricDisplayName: 'Appt. Reminders',
    counts: (text: Text) => text.campaignId === reminderCampaign,
  },
  { metricCode: 'ic', metricDisplayName: 'Incoming Calls', counts: isCall },
  { metricCode: 'it', metricDisplayName: 'Incoming Texts', counts: isReceived },
]

/** The metrics' names, which the app gets in the user's `terminology` when signing in */
export const metricNames = metrics.map(({ metricCode, metricDisplayName }) => ({ metricCode, metricDisplayName }))

const dayOf = (time: number | Date) => {
  const date = new Date(time)
  return `${date.getMonth() + 1}/${String(date.getDate()).padStart(2, '0')}/${date.getFullYear()}`
}

const slashedDay: Field<Date> = {
  is: 'a date like 3/07/2026',
  read: (value) => (dayOf(new Date(String(value))) === value ? new Date(String(value)) : undefined),
}

function daysOf(from: Date, to: Date) {
  const days: string[] = []
  for (const date = new Date(from); date <= to; date.setDate(date.getDate() + 1)) {
    if (days.push(dayOf(date)) > longestRangeDays) throw new Refusal('Please choose two years at most.')
  }
  return days
}

const textsOf = (customer: Customer): Text[] =>
  customer.messages
    .filter((message) => !isPending(message))
    .map((message, index, all) => ({
      ...message,
      customer,
      opensDay: dayOf(all[index - 1]?.at ?? 0) !== dayOf(message.at),
    }))

function keyFigures(texts: Text[]) {
  const sent = texts.filter(isSent)
  const firstTexted = new Map(sent.toReversed().map(({ customer, at }) => [customer, at]))
  const texted = [...firstTexted.keys()]
  const answering = new Set(
    texts
      .filter((text) => isReceived(text) && text.at > (firstTexted.get(text.customer) ?? Infinity))
      .map(({ customer }) => customer),
  )
  const percent = (count: number) => (count / texted.length) * 100 || 0
  return {
    messageSent: sent.length,
    messageRecieve: texts.filter(isReceived).length,
    callRecieve: String(texts.filter(isCall).length),
    responseRate: percent(answering.size),
    optOutRate: percent(texted.filter(({ lists }) => lists.systemDNT).length).toFixed(2),
    invalidNumber: texted.filter(({ lists }) => lists.systemWrongNumber).length,
  }
}

export const activityEndpoints = [
  endpoint('GET mossgate/getSystemActivityTable.json', {
    query: {
      tokenId,
      fromDate: slashedDay,
      toDate: slashedDay,
      metrics: optional(ids),
      officeId: ids,
      clientIds: optional(ids),
    },
    answer({ query: { fromDate, toDate, officeId, metrics: codes }, clients }) {
      const columns = (codes?.split(',') ?? []).map((code) => {
        const metric = metrics.find(({ metricCode }) => metricCode === code)
        if (!metric) throw new WrongRequest('metrics names a code that is unknown.')
        return metric
      })
      const isOfOffice = (id: number) => officeId === 'all' || officeId === String(id)
      if (!clients.some(({ offices }) => offices.some(({ id }) => isOfOffice(id))))
        throw new Refusal('This office was not found.')

      const byDay = new Map(daysOf(fromDate, toDate).map((day): [string, Text[]] => [day, []]))
      for (const text of clients.flatMap(({ customers }) => [...customers.values()].flatMap(textsOf))) {
        if (isOfOffice(text.officeId)) byDay.get(dayOf(text.at))?.push(text)
      }
      const all = [...byDay.values()].flat()
      const rowOf = (title: string, texts: Text[]) => [
        title,
        ...columns.map(({ counts }) => texts.filter(counts).length),
      ]
      return {
        systemActivityTable: [
          ['Date', ...columns.map(({ metricDisplayName }) => metricDisplayName)],
          ...[...byDay].map(([day, texts]) => rowOf(day, texts)),
          rowOf('Total', all),
        ],
        kpiData: keyFigures(all),
      }
    },
  }),
]
