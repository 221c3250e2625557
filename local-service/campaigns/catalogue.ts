import {
  anything,
  assertShape,
  blank,
  flag,
  ids,
  isRecord,
  matching,
  oneOf,
  optional,
  text,
  weekDays,
  whole,
  type Field,
  type Fields,
} from '../core/fields'
import { WrongRequest } from '../core/refusals'

/** The settings and messages of a campaign, or one entry of its list of messages */
export type Content = Record<string, unknown>

export const three = [1, 2, 3]

const like = (is: string, pattern: RegExp): Field<string> => optional(matching(is, pattern)) as Field<string>

const clock12 = like('a time like 09:30 AM', /^(0\d|1[0-2]):[0-5]\d [AP]M$/)
const clock24 = like('a time like 17:30:00', /^([01]\d|2[0-3]):[0-5]\d:[0-5]\d$/)
const shortClock = like('a time like 9:30 AM', /^[01]?\d:[0-5]\d [AP]M$/)
const date = like('a date like 3/7/2026', /^[1-9]\d?\/[1-9]\d?\/\d{4}$/)
/** A field that may be null: the server has null for flags that were never set, and the app sends it back. */
const orNull = <T>(field: Field<T>): Field<T | null> => ({
  is: `${field.is}, or null`,
  read: (value) => (value === null ? null : field.read(value)),
})

const digits = like('a text of digits', /^\d+$/)
const message = like('a text of at most 1600 characters', /^[^]{0,1600}$/)
const media = optional(ids)
const anyValue = optional(anything)
const count: Field<number> = { is: 'the number 1, 2 or 3', read: (value) => three.find((known) => known === value) }

const rows = (fields: Fields): Field<Content[]> => ({
  is: 'a list of rows',
  read(value) {
    if (!Array.isArray(value)) return undefined
    for (const row of value) assertShape(row, fields, 'row')
    return value
  },
})

const numbered = (fields: (n: number) => Fields): Fields => Object.assign({}, ...three.map(fields))

const schedule = (clock: Field<string>) => ({ startTime: clock, endTime: clock, sendOn: optional(weekDays) })

const openHours = { start: clock12, end: clock12 }

const officeHours: Field<Content> = {
  is: 'a record of days',
  read(value) {
    if (!isRecord(value)) return undefined
    for (const hours of Object.values(value)) if (hours !== null) assertShape(hours, openHours, 'office hours')
    return value
  },
}

const response = { responseText: message, responseMediaFileIds: media }

const series = (word: string, type: string) =>
  numbered((n) => ({
    [`${word}${n}Lag`]: digits,
    [`${word}${n}${type}`]: optional(text),
    [`${word}${n}Text`]: message,
    [`${word}${n}MediaFileIds`]: media,
  }))

const reminders = (numberOfMessages: Field<unknown>) =>
  rows({ serviceId: ids, numberOfMessages, ...series('reminder', 'Type') })

const followUps = (list: string, type: string, messages: Fields) => ({
  [list]: rows({ serviceId: ids, numberOfMessages: count, stopOnResponse: oneOf('true', 'false'), ...messages }),
  apptStatus: optional(text),
  ...schedule(clock12),
  type: oneOf(type),
})

const engagementSeries = (word: string, lag: (n: number) => string, ...units: string[]) =>
  rows({
    ENGAGEMENT_ID: ids,
    NUMBER_OF_MESSAGES: oneOf('1', '2', '3'),
    ...numbered((n) => ({
      [lag(n)]: digits,
      [`${word}_${n}_TYPE`]: optional(oneOf(...units)),
      [`${word}_${n}_TEXT`]: message,
      [`${word}_${n}_MEDIA_FILE_IDS`]: media,
    })),
  })

const taxSeason = {
  ...schedule(clock12),
  sendOn: blank,
  zemAmount: blank,
  zemExpirationDate: date,
  ...numbered((n) => ({
    [`reminder${n}Days`]: optional({
      is: 'days from 1 to 31, or -1',
      read: (value) => /^(-1|[1-9]\d?)$/.exec(String(value))?.[0],
    }),
    [`reminder${n}ZemText`]: message,
    [`reminder${n}NonZemText`]: message,
    [`zemReminder${n}MediaFileId`]: media,
    [`nonZemReminder${n}MediaFileId`]: media,
  })),
}

export interface Campaign {
  code: Code
  id: number
  name: string
  /** Each typed campaign has its own fields. Generic ones all have their messages as rows in `messageDetails`. */
  family: 'typed' | 'generic'
  /** The path of the endpoint that saves the campaign */
  savedBy: string
  /** The fields of a request that saves the campaign, or publishes it as a default */
  takes: Fields
  /** Further fields of a request that saves the campaign */
  alsoSaves?: Fields
  /** Fields that differ in a request that publishes a default */
  publishes?: Fields
  /**
   * Where a request that publishes a default has its fields: as rows in `campaignDetails`, or directly in the body. If
   * not set, `campaignDetails` is an object with the fields.
   */
  defaultIs?: 'rows' | 'unwrapped'
}

type Row = Omit<Campaign, 'code'>

const generic = (
  id: number,
  name: string,
  details: Field<unknown>,
  beside: Fields = {},
  more: Partial<Row> = {},
): Row => ({
  id,
  name,
  family: 'generic',
  savedBy: 'generic/saveCampaign',
  takes: { campaignSpecificDetails: details, ...beside },
  ...more,
})

const typed = (id: number, name: string, savedBy: string, takes: Fields, more: Partial<Row> = {}): Row => ({
  id,
  name,
  family: 'typed',
  savedBy,
  takes,
  ...more,
})

const responder = (id: number, name: string) =>
  generic(
    id,
    name,
    rows({ ...response, officeHours }),
    {},
    {
      alsoSaves: { productId: anyValue, usingDefault: anyValue, status: oneOf('0', '1') },
      publishes: { sendOn: blank },
    },
  )

const leadOptions = Object.entries({ WEEK: 'SEND_ON_WEEK_DAYS', SAT: 'SEND_ON_SAT', SUN: 'SEND_ON_SUN' }).map(
  ([days, isOn]) => ({
    [isOn]: orNull(oneOf('true', 'false')),
    [`SEND_ON_${days}_TEXT`]: message,
    [`SEND_ON_${days}_START_TIME`]: shortClock,
    [`SEND_ON_${days}_END_TIME`]: shortClock,
    [`SEND_ON_${days}_MEDIA_FILE_IDS`]: media,
  }),
)

const confirmation = {
  serviceId: ids,
  sendOnCreate: orNull(flag),
  sendOnUpdate: orNull(flag),
  sendOnCancel: orNull(flag),
  createdText: message,
  updatedText: message,
  cancelledText: message,
  createdMediaFileIds: media,
  updatedMediaFileIds: media,
  cancelledMediaFileIds: media,
}

const template = { MESSAGE_TEMPLATE: message, MEDIA_FILE_IDS: media }
const delayed = { ...schedule(clock24), sendInMinutes: digits }

const byCode = {
  BG: typed(3, 'Birthday Greeting', 'saveBirthdayGreetingCampaignInfo', {
    fromtime: clock12,
    totime: clock12,
    greetingtemplate: message,
    mediaFileIds: media,
    sendOn: blank,
  }),
  AHR: responder(21, 'After-Hours Responder'),
  STL: generic(22, 'Speed to Lead', rows(Object.assign({ TAG_ID: ids }, ...leadOptions)), {}, { defaultIs: 'rows' }),
  APA: generic(
    23,
    'Appointment Prep Auto-Response',
    rows({ serviceId: ids, ...response }),
    {},
    { publishes: { sendOn: blank } },
  ),
  AC: generic(
    24,
    'Appointment Confirmation',
    rows(confirmation),
    { ...delayed, usingDefault: anyValue },
    { defaultIs: 'unwrapped' },
  ),
  AP: generic(25, 'Appointment Preparedness', reminders(count), schedule(clock24), { defaultIs: 'unwrapped' }),
  AR: typed(
    2,
    'Appointment Reminder',
    'saveCampaign',
    { appointmentReminderServices: reminders(count), ...schedule(clock12), type: oneOf('Appointment') },
    { publishes: { appointmentReminderServices: reminders(oneOf('1', '2', '3')) } },
  ),
  MA: typed(
    26,
    'Missed Appt. Alert',
    'saveCampaign',
    followUps('missedAppointmentService', 'MissedAppointmentReminder', series('reminder', 'Type')),
  ),
  CAF: typed(
    27,
    'Completed Appt. Followup',
    'saveCampaign',
    followUps('appointmentServicesFollowUp', 'AppointmentFollowUp', series('followUp', 'type')),
  ),
  PY: typed(28, 'PY Client Invite', 'savePYClientReminderCampaignInfo', taxSeason),
  RR: typed(29, 'Referral Request', 'saveDovCodeCampaignInfo', taxSeason),
  OH: typed(30, 'On-Hold Clients', 'saveOnHoldReminder', taxSeason),
  NRC: typed(31, 'Non-Returning Clients', 'saveNRCClientReminder', {
    ...taxSeason,
    nrcDiscount: optional(text),
    nrcExpirationDate: date,
  }),
  RA: generic(32, 'Return Acceptance', rows(template), schedule(clock24), { alsoSaves: { usingDefault: anyValue } }),
  RD: generic(
    33,
    'Refund Disbursement',
    rows({
      DISBURSEMENT_MODE: oneOf('ELECTRONIC', 'PAPER_CHECK'),
      DELAY_DURATION: optional(whole),
      DELAY_TYPE: optional(text),
      ...template,
    }),
    schedule(clock24),
    { defaultIs: 'unwrapped' },
  ),
  EC: generic(
    34,
    'Engagement Confirmation',
    rows({ ENGAGEMENT_ID: ids, ENGAGEMENT_TEXT: message, ENGAGEMENT_MEDIA_FILE_IDS: media }),
    delayed,
  ),
  EF: generic(
    35,
    'Engagement Follow up',
    engagementSeries('FOLLOWUP', (n) => `FOLLOWUP_${n}_LAG`, 'days', 'weeks', 'months'),
    schedule(clock24),
  ),
  ER: generic(
    36,
    'Engagement campaign reminder',
    engagementSeries('REMINDER', (n) => `REMINDER_INTERVAL_${n}`, 'days', 'hours'),
    schedule(clock24),
  ),
  AAR: responder(37, 'Always on Auto Response'),
}

export type Code = keyof typeof byCode

export const catalogue = Object.entries(byCode).map(([code, row]): Campaign => ({ ...row, code: code as Code }))

/** Finds a campaign by its id, and refuses those that the endpoint isn't for. */
export function campaignWith(id: unknown, isServed: (campaign: Campaign) => boolean = () => true) {
  const campaign = catalogue.find((known) => String(known.id) === String(id))
  if (!campaign || !isServed(campaign)) throw new WrongRequest('This call serves no campaign with that campaignId.')
  return campaign
}

const namesOfRead: Record<string, string | undefined> = {
  fromtime: 'fromTime',
  totime: 'toTime',
  greetingtemplate: 'greeting_temp',
  campaignSpecificDetails: 'messageDetails',
}

/** Converts saved content to the form in which it is read: some field names and types differ. */
export const asRead = (sent: Content): Content =>
  Object.fromEntries(
    Object.entries(sent).map(([name, value]) => [
      namesOfRead[name] ?? name,
      /^reminder\dDays$/.test(name) && value !== '' ? Number(value) : value,
    ]),
  )
