import { localDay } from './records'
import { campaigns, deliveryStatuses, type Client, type Message, type SavedFilter, type User } from './state'

const dayMs = 86_400_000
const daysShown = 30

/** The choices of the conversation filter. */
const fieldValues = (clients: Client[]) => ({
  offices: clients.flatMap(({ offices }) =>
    offices.map(({ id, name }) => ({ officeId: id, officeName: name })),
  ),
  campaigns,
  directions: [
    { code: 'INCM', desc: 'Incoming' },
    { code: 'OUTG', desc: 'Outgoing' },
    { code: 'INCMMGR', desc: 'From manager' },
  ],
  deliveryStatuses: Object.entries(deliveryStatuses).map(([statusCode, statusDesc]) => ({
    statusCode,
    statusDesc,
  })),
})

/** The user's saved filter and its choices, as every list reply carries them. */
export function filterRecords({ userId, filter }: User, clients: Client[]) {
  const values = fieldValues(clients)
  const { fromDate, toDate } = datesOf(filter)
  return {
    dialogFilterSettings: {
      dialogFilterSettingsId: userId,
      offices: (filter?.offices ?? values.offices.map(({ officeId }) => officeId)).join(','),
      campaigns: (filter?.campaigns ?? campaigns.map(({ id }) => id)).join(','),
      messageDirection: (filter?.directions ?? values.directions.map(({ code }) => code)).join(','),
      deliveryStatus: (filter?.statuses ?? Object.keys(deliveryStatuses)).join(','),
      fromDate,
      toDate,
      rememberDirection: filter?.rememberDirection ?? false,
    },
    dialogFilterFieldValues: values,
  }
}

/** Dates that were not chosen move on with the calendar: the last 30 days up to today. */
const datesOf = (filter?: SavedFilter) => ({
  fromDate: filter?.fromDate ?? localDay(Date.now() - daysShown * dayMs),
  toDate: filter?.toDate ?? localDay(Date.now()),
})

/** The filter to keep: what equals the dates of today's window stays unchosen. */
export function toSave(filter: SavedFilter): SavedFilter {
  const today = datesOf()
  return {
    ...filter,
    directions: filter.rememberDirection ? filter.directions : undefined,
    fromDate: filter.fromDate === today.fromDate ? undefined : filter.fromDate,
    toDate: filter.toDate === today.toDate ? undefined : filter.toDate,
  }
}

/** Tells whether a conversation with this newest message is shown. */
export function fits(filter?: SavedFilter) {
  const { fromDate, toDate } = datesOf(filter)
  const [from, until] = [startOf(fromDate), startOf(toDate) + dayMs]
  const allows = (chosen: string[] | undefined, value: string | number) =>
    !chosen || chosen.includes(String(value))
  return (newest: Message) =>
    newest.at >= from &&
    newest.at < until &&
    allows(filter?.offices, newest.officeId) &&
    allows(filter?.campaigns, newest.campaignId) &&
    allows(filter?.directions, newest.direction) &&
    allows(filter?.statuses, newest.status)
}

export const startOf = (day: string) => new Date(`${day}T00:00`).getTime()
