import { tokenId } from '../core/fields'
import { endpoint } from '../core/http'

export const timeZones = [
  { code: 'EST', description: 'Eastern Time', place: 'America/New_York' },
  { code: 'CST', description: 'Central Time', place: 'America/Chicago' },
  { code: 'MST', description: 'Mountain Time', place: 'America/Denver' },
  { code: 'PST', description: 'Pacific Time', place: 'America/Los_Angeles' },
  { code: 'AKST', description: 'Alaska Time', place: 'America/Anchorage' },
  { code: 'HST', description: 'Hawaii Time', place: 'Pacific/Honolulu' },
  { code: 'AST', description: 'Atlantic Time', place: 'America/Puerto_Rico' },
]

/** The time zone of the sample businesses */
export const ownZone = 'EST'

/** A time as local date and time in the zone: "2026-03-07 09:38" */
export const wallClock = (code: string, at = Date.now()) =>
  new Date(at).toLocaleString('sv-SE', { timeZone: timeZones.find((zone) => zone.code === code)?.place }).slice(0, 16)

export const timeZoneEndpoints = [
  endpoint('GET mossgate/getSupportedTimezones.json', {
    query: { tokenId },
    answer: () => ({ lookupList: timeZones.map(({ code, description }) => ({ code, description })) }),
  }),
]
