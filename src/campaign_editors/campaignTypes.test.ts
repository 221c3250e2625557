import { dataOf } from '@/calls/runCall'
import { ONLY_SLOT, slotAt, withEntry, withSlot, type Slot } from '@/campaigns/form'
import { formOf, formOfDefault, publishBodyOf, saveBodyOf, savesSame } from '@/campaigns/kind'
import type { CampaignPreviewCode } from '@/campaigns/preview/pages'
import { firstProblem } from '@/frames/form'
import { getAllCampaign, publishCampaignAsDefault, type CampaignValues } from '@/services/campaigns'
import { signInAs, withService } from '@/testing/service'
import { CAMPAIGN_TYPE_TABLE, isListed, kindOf } from './campaignTypes'
import { daysOffered, FALLING, RISING } from './reminderDays'

const service = withService()

function kindWith(code: CampaignPreviewCode) {
  const kind = CAMPAIGN_TYPE_TABLE.find((known) => known.code === code)
  if (!kind) throw new Error(`No campaign has the code ${code}.`)
  return kind
}

async function idOf(code: CampaignPreviewCode) {
  const listed = (await dataOf(getAllCampaign())).find((campaign) => kindOf(campaign) === kindWith(code))
  return listed?.campaignId ?? 0
}

const lastRequest = async () => (await service.dev('/dev/requests')).at(-1)

/** The value as JSON transmits it, without undefined members */
const asJson = (value: unknown) => JSON.parse(JSON.stringify(value))

function bodyOf(code: CampaignPreviewCode, record: CampaignValues, form = formOf(kindWith(code), record)) {
  return asJson(saveBodyOf(kindWith(code), { query: { campaignId: 1 }, record, form }))
}

const hours12 = { startTime: '09:05 AM', endTime: '02:30 PM', sendOn: '2,6' }
const hours24 = { startTime: '09:05:00', endTime: '23:59:59', sendOn: '2,6' }

const response = { responseText: 'Closed', responseMediaFileIds: '302,7' }
const officeHours = { monday: { start: '09:00 AM', end: '05:00 PM' }, saturday: null, sunday: null }
const responses = [{ ...response, officeHours }]

const lead = {
  TAG_ID: '3,990',
  SEND_ON_WEEK_DAYS: 'true',
  SEND_ON_WEEK_TEXT: ' Week ',
  SEND_ON_WEEK_START_TIME: '09:00 AM',
  SEND_ON_WEEK_END_TIME: '5:00 PM',
  SEND_ON_WEEK_MEDIA_FILE_IDS: '1',
  SEND_ON_SAT: 'true',
  SEND_ON_SAT_TEXT: 'Saturday',
  SEND_ON_SAT_START_TIME: '10:00 AM',
  SEND_ON_SAT_END_TIME: '1:00 PM',
  SEND_ON_SAT_MEDIA_FILE_IDS: '2',
  SEND_ON_SUN: null,
  SEND_ON_SUN_TEXT: 'Sunday',
  SEND_ON_SUN_START_TIME: '',
  SEND_ON_SUN_END_TIME: '',
  SEND_ON_SUN_MEDIA_FILE_IDS: '3',
}

const confirmation = {
  serviceId: '8,5',
  sendOnCreate: true,
  sendOnUpdate: 'true',
  sendOnCancel: null,
  createdText: 'Booked',
  updatedText: 'Moved',
  cancelledText: 'Cancelled',
  createdMediaFileIds: '1',
  updatedMediaFileIds: '2',
  cancelledMediaFileIds: '',
}

const reminder = { serviceId: '8,5', reminder1Type: 'days', reminder1Text: 'Soon', reminder1MediaFileIds: '1,2' }
const reminderRead = {
  ...reminder,
  numberOfMessages: '1',
  reminder1Lag: 2,
  reminder2Text: 'Above the count',
  serviceName: 'Tax',
}
const reminderSent = { ...reminder, numberOfMessages: 1, reminder1Lag: '2' }

const followUp = { serviceId: '8', followUp1type: 'Weeks', followUp1Text: 'Thanks', followUp1MediaFileIds: '' }

const season = {
  startTime: '09:05 AM',
  endTime: '02:30 PM',
  zemExpirationDate: '2/5/2031',
  reminder1Days: 7,
  reminder2Days: -1,
  reminder3Days: -1,
  reminder1ZemText: 'Early 1 & more',
  reminder2ZemText: 'Early 2',
  reminder3ZemText: 'Early 3',
  reminder1NonZemText: 'Late 1',
  reminder2NonZemText: 'Late 2',
  zemReminder1MediaFileId: '1,2',
  zemReminder2MediaFileId: '3',
  zemReminder3MediaFileId: '',
  nonZemReminder1MediaFileId: '4',
  nonZemReminder2MediaFileId: '',
  nonZemReminder3MediaFileId: '5',
}

const template = { MESSAGE_TEMPLATE: 'Accepted', MEDIA_FILE_IDS: '1' }
const refunds = [
  {
    DISBURSEMENT_MODE: 'PAPER_CHECK',
    DELAY_DURATION: 5,
    DELAY_TYPE: 'HOURS',
    MESSAGE_TEMPLATE: ' Check ',
    MEDIA_FILE_IDS: '',
  },
  { DISBURSEMENT_MODE: 'ELECTRONIC', DELAY_DURATION: '05', DELAY_TYPE: 'Minutes', ...template },
]

const engagement = { ENGAGEMENT_TEXT: 'Started', ENGAGEMENT_MEDIA_FILE_IDS: '1' }
const engagementFollowUp = { FOLLOWUP_1_TEXT: 'How was it?', FOLLOWUP_1_MEDIA_FILE_IDS: '1' }
const engagementReminder = { REMINDER_1_TEXT: 'Due soon', REMINDER_1_MEDIA_FILE_IDS: '1' }

type Case = {
  code: CampaignPreviewCode
  record: CampaignValues
  /** The endpoint to which a save is sent */
  path: string
  /** How a save sends the campaign's id: as a text, as in the campaign list, or in the query with all other values */
  idIs: 'text' | 'listed' | 'in the query'
  /** The values that a save sends, besides the ids of campaign and client */
  saved: CampaignValues
  /** The `campaignDetails` of a published default, if they differ from `saved` */
  published?: unknown
}

const generic = 'generic/saveCampaign'

const responder = (code: CampaignPreviewCode, usingDefault: unknown): Case => ({
  code,
  record: {
    status: true,
    productId: 7,
    usingDefault: false,
    messageDetails: [
      {
        ...response,
        responseText: ' Closed\n',
        officeHours: { sunday: null, saturday: { start: '09:00 AM' }, monday: officeHours.monday },
      },
    ],
  },
  path: generic,
  idIs: 'listed',
  saved: { productId: 7, status: '1', usingDefault, campaignSpecificDetails: responses },
  published: { sendOn: '', campaignSpecificDetails: responses },
})

const taxSeason = (code: CampaignPreviewCode, path: string, read = {}, sent = {}): Case => ({
  code,
  record: { ...season, reminder1LeadDays: 3, nrcDiscount: '15%', ...read },
  path,
  idIs: 'in the query',
  saved: { ...season, zemAmount: '', sendOn: '', ...sent },
})

const cases: Case[] = [
  {
    code: 'BG',
    record: { fromTime: '9:05 AM', toTime: '02:30 PM', greeting_temp: ' Cheers ', mediaFileIds: '2,1' },
    path: 'saveBirthdayGreetingCampaignInfo',
    idIs: 'in the query',
    saved: { fromtime: '09:05 AM', totime: '02:30 PM', greetingtemplate: 'Cheers', mediaFileIds: '2,1', sendOn: '' },
  },
  responder('AHR', ''),
  responder('AAR', false),
  {
    code: 'STL',
    record: { usingDefault: true, messageDetails: [{ ...lead, TAG_DETAILS: [] }] },
    path: generic,
    idIs: 'listed',
    saved: { campaignSpecificDetails: [lead] },
    published: [lead],
  },
  {
    code: 'APA',
    record: { ...hours24, messageDetails: [{ serviceId: 8, ...response }] },
    path: generic,
    idIs: 'listed',
    saved: { campaignSpecificDetails: [{ serviceId: '8', ...response }] },
    published: { campaignSpecificDetails: [{ serviceId: '8', ...response }], sendOn: '' },
  },
  {
    code: 'AC',
    record: { ...hours24, usingDefault: true, sendInMinutes: 15, messageDetails: [confirmation] },
    path: generic,
    idIs: 'text',
    saved: { ...hours24, usingDefault: true, sendInMinutes: '15', campaignSpecificDetails: [confirmation] },
    published: 'flat',
  },
  {
    code: 'AP',
    record: { ...hours24, usingDefault: true, messageDetails: [reminderRead] },
    path: generic,
    idIs: 'listed',
    saved: { ...hours24, campaignSpecificDetails: [reminderSent] },
    published: 'flat',
  },
  {
    code: 'AR',
    record: { ...hours12, sendOn: '6,2', appointmentReminderServices: [reminderRead] },
    path: 'saveCampaign',
    idIs: 'text',
    saved: { ...hours12, type: 'Appointment', appointmentReminderServices: [reminderSent] },
    published: {
      ...hours12,
      type: 'Appointment',
      appointmentReminderServices: [{ ...reminderSent, numberOfMessages: '1' }],
    },
  },
  {
    code: 'MA',
    record: {
      ...hours12,
      apptStatus: 'Long gone',
      missedAppointmentService: [{ ...reminderRead, stopOnResponse: 'false' }],
    },
    path: 'saveCampaign',
    idIs: 'listed',
    saved: {
      ...hours12,
      type: 'MissedAppointmentReminder',
      apptStatus: 'Long gone',
      missedAppointmentService: [{ ...reminderSent, stopOnResponse: 'false' }],
    },
  },
  {
    code: 'CAF',
    record: { ...hours12, appointmentServicesFollowUp: [{ ...followUp, followUp1Lag: 3, stopOnResponse: true }] },
    path: 'saveCampaign',
    idIs: 'listed',
    saved: {
      ...hours12,
      type: 'AppointmentFollowUp',
      apptStatus: '',
      appointmentServicesFollowUp: [{ ...followUp, followUp1Lag: '3', numberOfMessages: 1, stopOnResponse: 'true' }],
    },
  },
  taxSeason('PY', 'savePYClientReminderCampaignInfo'),
  taxSeason('RR', 'saveDovCodeCampaignInfo'),
  taxSeason('OH', 'saveOnHoldReminder'),
  taxSeason(
    'NRC',
    'saveNRCClientReminder',
    { nrcExpirationDate: '04/05/2031' },
    { nrcDiscount: '%15', nrcExpirationDate: '4/5/2031' },
  ),
  {
    code: 'RA',
    record: {
      ...hours24,
      usingDefault: false,
      messageDetails: [{ ...template, MESSAGE_TEMPLATE: ' Accepted ' }, template],
    },
    path: generic,
    idIs: 'text',
    saved: { ...hours24, usingDefault: false, campaignSpecificDetails: [template] },
    published: { ...hours24, campaignSpecificDetails: [template] },
  },
  {
    code: 'RD',
    record: { ...hours24, usingDefault: true, messageDetails: refunds },
    path: generic,
    idIs: 'text',
    saved: { ...hours24, campaignSpecificDetails: refunds },
    published: 'flat',
  },
  {
    code: 'EC',
    record: {
      ...hours24,
      startTime: '02:30 PM',
      sendInMinutes: 0,
      messageDetails: [{ ...engagement, ENGAGEMENT_DETAILS: [{ id: 4 }] }],
    },
    path: generic,
    idIs: 'text',
    saved: { ...hours24, startTime: '14:30:00', campaignSpecificDetails: [{ ...engagement, ENGAGEMENT_ID: '4' }] },
  },
  {
    code: 'EF',
    record: {
      ...hours24,
      messageDetails: [{ ...engagementFollowUp, ENGAGEMENT_ID: 4, FOLLOWUP_1_LAG: 2, FOLLOWUP_1_TYPE: 'Weeks' }],
    },
    path: generic,
    idIs: 'text',
    saved: {
      ...hours24,
      campaignSpecificDetails: [
        {
          ...engagementFollowUp,
          ENGAGEMENT_ID: '4',
          NUMBER_OF_MESSAGES: '1',
          FOLLOWUP_1_LAG: '2',
          FOLLOWUP_1_TYPE: 'weeks',
        },
      ],
    },
  },
  {
    code: 'ER',
    record: {
      ...hours24,
      messageDetails: [
        {
          ...engagementReminder,
          ENGAGEMENT_ID: '4',
          NUMBER_OF_MESSAGES: 1,
          REMINDER_INTERVAL_1: 24,
          REMINDER_1_TYPE: 'HOURS',
        },
      ],
    },
    path: generic,
    idIs: 'text',
    saved: {
      ...hours24,
      campaignSpecificDetails: [
        {
          ...engagementReminder,
          ENGAGEMENT_ID: '4',
          NUMBER_OF_MESSAGES: '1',
          REMINDER_INTERVAL_1: '24',
          REMINDER_1_TYPE: 'hours',
        },
      ],
    },
  },
]

/** Removes the differences that a save may cause: numbers become texts, units change case, empty values are dropped. */
function normalized(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.map((item) => normalized(item))
  if (typeof value !== 'object' || value === null)
    return name.endsWith('_TYPE') ? String(value).toLowerCase() : String(value)
  const members = Object.entries(value).filter(
    ([key, held]) => held !== null && key !== 'type' && !(key === 'usingDefault' && !held),
  )
  return Object.fromEntries(members.map(([key, held]) => [key, normalized(held, key)]))
}

/** The same record from a server that mixes types: numbers are texts, texts of digits are numbers, empty ones null. */
function retyped(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(retyped)
  if (typeof value === 'object' && value !== null)
    return Object.fromEntries(Object.entries(value).map(([name, held]) => [name, retyped(held)]))
  if (typeof value === 'string') return /^\d+$/.test(value) ? Number(value) : value || null
  return typeof value === 'number' ? String(value) : value
}

it('lists known campaigns in any letter case, and has an editor and a test case for each exact name', async () => {
  await signInAs('owner')
  const oddlyWritten = { campaignId: 40, campaignName: 'Speed To Lead' }
  expect([isListed(oddlyWritten), kindOf(oddlyWritten)]).toEqual([true, undefined])
  const listed = (await dataOf(getAllCampaign())).filter(isListed)
  expect(listed.flatMap((campaign) => kindOf(campaign)?.code ?? []).sort()).toEqual(
    cases.map(({ code }) => code).sort(),
  )
})

describe.each(cases)('$code', ({ code, record, path, idIs, saved, published = saved }) => {
  const kind = kindWith(code)

  it('is unchanged by a save without edits, and can be switched on or off and reset', async () => {
    await signInAs('owner')
    const query = { campaignId: await idOf(code) }
    const before = await dataOf(kind.read(query))
    const form = formOf(kind, before)
    expect(firstProblem(kind.checks, form)).toBeUndefined()
    await dataOf(kind.save(saveBodyOf(kind, { query, record: before, form })))
    // One row of this campaign has no count. The app reads that as one message, and saves it.
    if (code === 'AP') Object.assign((before.messageDetails as object[])[1] ?? {}, { numberOfMessages: 1 })
    expect(normalized(await dataOf(kind.read(query)))).toEqual(normalized(before))

    await dataOf(kind.switchStatus(query, before.status ? 'deactivate' : 'activate'))
    expect(await dataOf(kind.reset(query))).toMatchObject({ status: !before.status })
  })

  it('recognizes what it has saved, even if the server returns numbers as texts and nothing as null', async () => {
    await signInAs('owner')
    const query = { campaignId: await idOf(code) }
    const record = await dataOf(kind.read(query))
    const before = formOf(kind, record)
    const entries = before.entries.map((entry) => ({
      ...entry,
      keys: entry.keys.length > 0 ? entry.keys : ['4'],
      slots: entry.slots.map((slot) => ({ ...slot, text: ' Hello ' })),
    }))
    const form = { ...before, timeFrom: '08:15', timeTo: '13:45', entries }
    await dataOf(kind.save(saveBodyOf(kind, { query, record, form })))

    const now = formOf(kind, retyped(await dataOf(kind.read(query))) as CampaignValues)
    expect([savesSame(kind, form, now), savesSame(kind, before, now)]).toEqual([true, false])
  })

  it('is saved and published in the format that the server expects', async () => {
    await signInAs('partner')
    const [campaignId, clientId] = [await idOf(code), 48213]
    const edited = { query: { campaignId, clientId }, record, form: formOf(kind, record) }
    const body = { campaignId: idIs === 'text' ? String(campaignId) : campaignId, clientId, ...saved }
    const asQuery = Object.fromEntries(Object.entries(body).map(([name, value]) => [name, String(value)]))

    await dataOf(kind.save(saveBodyOf(kind, edited)))
    const save = await lastRequest()
    expect([save?.path, save?.query, save?.body]).toEqual([
      `/mossgate/${path}.json`,
      ...(idIs === 'in the query' ? [{ tokenId: '***', ...asQuery }, {}] : [{}, body]),
    ])

    await dataOf(publishCampaignAsDefault(publishBodyOf(kind, edited)))
    const wrapped = { campaignId: String(campaignId), clientId, campaignDetails: published }
    expect((await lastRequest())?.body).toEqual(published === 'flat' ? body : wrapped)
  })
})

it('saves six long texts with accents, which are sent in the query', async () => {
  await signInAs('owner')
  const [kind, query] = [kindWith('PY'), { campaignId: await idOf('PY') }]
  const texts = Object.fromEntries(
    [1, 2, 3].flatMap((n) => ['Zem', 'NonZem'].map((part) => [`reminder${n}${part}Text`, 'é'.repeat(1600)])),
  )
  await dataOf(kind.save(saveBodyOf(kind, { query, record: {}, form: formOf(kind, texts) })))
  expect(await dataOf(kind.read(query))).toMatchObject(texts)
})

it.each<[CampaignPreviewCode, CampaignValues, CampaignValues]>([
  ['BG', { fromTime: null, toTime: 'noon' }, { fromtime: '', totime: 'noon', greetingtemplate: '' }],
  [
    'AC',
    { startTime: '25:00:00', messageDetails: null },
    { startTime: '25:00:00', endTime: '', sendOn: '', campaignSpecificDetails: [] },
  ],
  [
    'NRC',
    { nrcDiscount: '25', zemExpirationDate: '2/30/2031' },
    { nrcDiscount: '25', zemExpirationDate: '2/30/2031', nrcExpirationDate: '' },
  ],
  ['AAR', { status: false }, { status: '0', campaignSpecificDetails: [{ responseText: '', officeHours: {} }] }],
  // The server may send "off" as a text. A save must not switch the campaign on.
  ['AAR', { status: '0' }, { status: '0' }],
  ['AAR', { status: 'false' }, { status: '0' }],
])('%s sends back values that it can’t parse unchanged, and adds none', (code, record, sent) => {
  expect(bodyOf(code, record)).toMatchObject(sent)
})

it('saves the blank entry once a type is chosen, with as many messages as its count says', () => {
  const blank = formOf(kindWith('EF'), {})
  expect(bodyOf('EF', {}, withEntry(blank, 0, { keys: ['4'], count: '1' })).campaignSpecificDetails).toEqual([
    {
      ENGAGEMENT_ID: '4',
      NUMBER_OF_MESSAGES: '1',
      FOLLOWUP_1_LAG: '',
      FOLLOWUP_1_TYPE: '',
      FOLLOWUP_1_TEXT: 'Hi <FIRST_NAME>,This is first followup',
      FOLLOWUP_1_MEDIA_FILE_IDS: '',
    },
  ])
})

it.each<[CampaignPreviewCode, string[]]>([
  ['BG', ['9']],
  ['AHR', ['9']],
  ['AAR', ['302', '7']],
  ['RA', []],
])('%s has the files %j after a default was loaded', (code, files) => {
  const kind = kindWith(code)
  const before = withSlot(formOf(kind, {}), ONLY_SLOT, { media: ['9'] })
  expect(
    slotAt(formOfDefault(kind, { mediaFileIds: '1', messageDetails: responses }, before), ONLY_SLOT).media,
  ).toEqual(files)
})

describe('the checks before a save', () => {
  const problemOf = (code: CampaignPreviewCode, record: CampaignValues, change = {}) =>
    firstProblem(kindWith(code).checks, { ...formOf(kindWith(code), record), ...change })?.message ?? ''

  /** Builds a record that fits these campaigns, from delays such as "2 Days", "2" (no unit) or "_ ASAP" (no lag). */
  function series(...messages: string[]) {
    const row: CampaignValues = { serviceId: '8', numberOfMessages: messages.length }
    messages.forEach((message, index) => {
      const [lag, unit = ''] = message.replace('_', '').split(' ')
      const n = index + 1
      Object.assign(row, {
        [`reminder${n}Lag`]: lag,
        [`reminder${n}Type`]: unit,
        [`followUp${n}Lag`]: lag,
        [`followUp${n}type`]: unit,
      })
    })
    return {
      messageDetails: [row],
      appointmentReminderServices: [row],
      missedAppointmentService: [row],
      appointmentServicesFollowUp: [row],
    }
  }

  const select = 'Please select send message require details'
  const fill = 'Please fill send message require details'
  const belowOne = 'Please enter a value greater than or equal to 1.'

  it.each<[CampaignPreviewCode, string[], string]>([
    ['AP', ['0 Days'], ''],
    ['AR', ['1 Days', '1 Days', '1'], select],
    ['MA', ['0'], select],
    ['MA', ['0', '0'], belowOne],
    ['MA', ['0 Days', '_ Days'], select],
    ['MA', ['5', '5'], select],
    ['MA', ['_ asap', '0 ASAP'], ''],
    ['CAF', ['_', '0 Days'], belowOne],
    ['CAF', ['1 Days', '1'], fill],
    ['CAF', ['0 Asap', '_ ASAP'], ''],
  ])('%s with the delays %j shows "%s"', (code, messages, problem) =>
    expect(problemOf(code, series(...messages))).toBe(problem),
  )

  it('sends the smallest valid lag for a message that is sent right away', () => {
    const record = series('_ ASAP', '0 asap', '7 ASAP')
    expect(bodyOf('MA', record).missedAppointmentService).toMatchObject([
      { reminder1Lag: '0', reminder2Lag: '0', reminder3Lag: '7' },
    ])
    expect(bodyOf('CAF', record).appointmentServicesFollowUp).toMatchObject([
      { followUp1Lag: '1', followUp2Lag: '1', followUp3Lag: '7' },
    ])
  })

  it.each([
    [{ SEND_ON_WEEK_DAYS: 'false', SEND_ON_SAT: 'false', SEND_ON_SUN: 'false' }, /^For the campaign to be Active/],
    [{ SEND_ON_WEEK_END_TIME: '', SEND_ON_SAT_START_TIME: '' }, /^Please select to time for send on week\.$/],
    [{ TAG_ID: '', SEND_ON_SUN: 'true' }, /^Please select from time for send on sunday\.$/],
    [{ SEND_ON_SAT_END_TIME: '6:00 AM' }, /^$/],
  ])('Speed to Lead with %j shows the right message', (change, problem) =>
    expect(problemOf('STL', { messageDetails: [{ ...lead, ...change }] })).toMatch(problem),
  )

  it.each<[CampaignPreviewCode, Partial<Slot>, string]>([
    ['STL', { text: 'Hello' }, 'Please select tags'],
    ['STL', { text: ' ' }, ''],
    ['STL', { start: '9:00 AM' }, ''],
    ['APA', { media: ['301'] }, 'Please select service'],
    ['AC', { isOn: true }, 'Please select service'],
    ['CAF', { lag: '3', unit: 'Hours' }, 'Please select service'],
    ['CAF', { unit: 'ASAP' }, 'Please select service'],
    ['CAF', { unit: 'Hours' }, ''],
    ['AR', { lag: '3' }, ''],
    ['AR', { lag: '3', unit: 'Hours', text: '' }, ''],
  ])('%s with the change %j in a new entry shows "%s"', (code, change, problem) =>
    expect(problemOf(code, {}, withSlot(formOf(kindWith(code), {}), ONLY_SLOT, change))).toBe(problem),
  )

  it.each([
    ['', false],
    ['00', false],
    ['05', true],
    ['59', true],
    ['60', false],
    ['5.', false],
  ])('a delay of "%s" minutes is valid: %s', (minutes, passes) => {
    const problem = passes ? 'Please select engagement type.' : 'Please enter minutes between 1 to 59.'
    expect(problemOf('EC', {}, { isASAP: false, minutes })).toBe(problem)
  })

  it.each<[CampaignPreviewCode, number[], string]>([
    ['PY', [20, 20, 20], ''],
    ['PY', [-1, -1, -1], ''],
    ['PY', [10, 20, -1], 'Please select a higher value compared to invite #2 and #3'],
    ['PY', [20, 5, 10], 'Please select a higher value compared to Invite #3 and lower value compared to #1'],
    ['PY', [-1, 5, -1], 'Please turn off Invite #3 first'],
    ['PY', [-1, -1, 5], 'Please turn off Invite #3 first'],
    ['RR', [5, -1, 20], ''],
    ['OH', [10, -1, 5], 'Please select a lower value compared to invite #2 and #3'],
    ['NRC', [-1, 10, 5], 'Please select a lower value compared to invite #3'],
  ])('%s with the days %j shows "%s"', (code, [reminder1Days, reminder2Days, reminder3Days], problem) =>
    expect(problemOf(code, { reminder1Days, reminder2Days, reminder3Days })).toBe(problem),
  )
})

it('offers for a reminder only days that are valid after those of the reminder before it', () => {
  expect(daysOffered(FALLING, 3)).toEqual(['OFF', '1', '2'])
  expect(daysOffered(RISING, '29')).toEqual(['OFF', '30', '31'])
  const counts = [
    daysOffered(FALLING, 'OFF'),
    daysOffered(FALLING, -1),
    daysOffered(RISING, -1),
    daysOffered(RISING, undefined),
  ]
  expect(counts.map(({ length }) => length)).toEqual([32, 1, 32, 1])
})
