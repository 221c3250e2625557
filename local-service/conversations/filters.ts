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

/** The choices of the conversation filter. */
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
  fromDate: filter?.fromDate ?? localDay(startOf(localDay(Date.now()), -daysShown)),
  toDate: filter?.toDate ?? localDay(Date.now()),
})

/** What stays of a filter for the next start. The dates of the usual window do not count as chosen. */
export function toSave(filter: SavedFilter): SavedFilter {
  const usual = datesOf()
  const { fromDate, toDate } = isAhead(filter) ? {} : filter
  return {
    ...filter,
    directions: filter.rememberDirection ? filter.directions : undefined,
    fromDate: fromDate === usual.fromDate ? undefined : fromDate,
    toDate: toDate === usual.toDate ? undefined : toDate,
  }
}

/** From today into the future: such a search is for texts that are still to go out. */
function isAhead({ fromDate, toDate = '' }: SavedFilter) {
  const today = localDay(Date.now())
  return fromDate === today && toDate > today
}

/** Tells whether a conversation with this newest message is shown. */
export function fits(filter?: SavedFilter) {
  const { fromDate, toDate } = datesOf(filter)
  const from = filter && isAhead(filter) ? Date.now() : startOf(fromDate)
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

/** When a day begins on this machine, or one some days later. */
export function startOf(day: string, daysLater = 0) {
  const start = new Date(`${day}T00:00`)
  return start.setDate(start.getDate() + daysLater)
}
