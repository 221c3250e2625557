import {
  campaigns,
  deliveryStatuses,
  statusOf,
  type Client,
  type Message,
  type SavedFilter,
  type User,
} from '../core/state'
import { localDay } from './records'

const daysShown = 30

/** The values that the conversation filter offers */
const fieldValues = (clients: Client[]) => ({
  offices: clients.flatMap(({ offices }) => offices.map(({ id, name }) => ({ officeId: id, officeName: name }))),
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

/** The user's saved filter and the values that it offers. Every reply with conversations contains both. */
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

/** The filter's dates. By default the last 30 days, which move on with each day. */
const datesOf = (filter?: SavedFilter) => ({
  fromDate: filter?.fromDate ?? localDay(startOf(localDay(Date.now()), -daysShown)),
  toDate: filter?.toDate ?? localDay(Date.now()),
})

/** The part of a filter that is saved for the user. Default dates aren't, so that they move on with each day. */
export function toSave(filter: SavedFilter): SavedFilter {
  const usual = datesOf()
  const { fromDate, toDate } = isForScheduled(filter) ? {} : filter
  return {
    ...filter,
    directions: filter.rememberDirection ? filter.directions : undefined,
    fromDate: fromDate === usual.fromDate ? undefined : fromDate,
    toDate: toDate === usual.toDate ? undefined : toDate,
  }
}

/** Whether the dates go from today into the future. Such a filter is for scheduled messages. */
function isForScheduled({ fromDate, toDate = '' }: SavedFilter) {
  const today = localDay(Date.now())
  return fromDate === today && toDate > today
}

/** Returns a function that checks whether the filter shows a conversation with this newest message. */
export function matchesFilter(filter?: SavedFilter) {
  const { fromDate, toDate } = datesOf(filter)
  const from = filter && isForScheduled(filter) ? Date.now() : startOf(fromDate)
  const until = startOf(toDate, 1)
  const allows = (chosen: string[] | undefined, value: string | number) => !chosen || chosen.includes(String(value))
  return (newest: Message) =>
    newest.at >= from &&
    newest.at < until &&
    allows(filter?.offices, newest.officeId) &&
    allows(filter?.campaigns, newest.campaignId) &&
    allows(filter?.directions, newest.direction) &&
    allows(filter?.statuses, statusOf(newest))
}

/** When the day that is `daysLater` after `day` begins in this machine's time zone */
export function startOf(day: string, daysLater = 0) {
  const start = new Date(`${day}T00:00`)
  return start.setDate(start.getDate() + daysLater)
}
