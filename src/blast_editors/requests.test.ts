import dayjs from 'dayjs'
import { settings } from '@/app/settings'
import type { Family } from '@/blasts/families'
import { readBlast, readTemplate } from '@/blasts/readBlast'
import { toForm, type BlastForm } from './blastForm'
import type { BlastEditorParams } from './modes'
import {
  dailyLimitRequest,
  draftRequest,
  dripCampaignRequest,
  recurringBlastRequest,
  templateRequest,
  textBlastRequest,
  type Setting,
} from './requests'

const now = dayjs('2025-03-05T16:00')
const timeZones = ['EST', 'CST', 'MST', 'PST', 'AKST', 'HST']

/** The arguments of a request function: the form that opens with `params`, after the user's `change`, and the setting */
function editor(
  family: Family,
  params: BlastEditorParams = {},
  change: Partial<BlastForm> = {},
  more: Partial<Setting> = {},
) {
  const setting = { ...params, now, isSupport: false, hideContactLists: false, timeZones, onlyOfficeId: '11', ...more }
  return [{ ...toForm(family, params, now), ...change }, setting] as const
}

const stored = {
  clientId: 7,
  startDate: '2025-03-07',
  startTime: '09:00 AM',
  endTime: '11:00 AM',
  timeZone: 'PST',
  sendOn: '2',
}
const blast = readBlast('oneTime', { ...stored, blastId: 12, textBlastName: 'Spring sale' })

describe('a one-time blast', () => {
  it('is sent now, with the current time and the sixth time zone, even if the hidden schedule has other values', () =>
    expect(
      textBlastRequest(...editor('oneTime', {}, { name: ' Sale ', startDate: '2030-01-01', timeZone: 'PST' })),
    ).toMatchObject({
      textBlastName: 'Sale',
      now: 'true',
      startDate: '2025-03-05',
      startTime: '04:00 PM',
      endTime: '07:00 PM',
      timeZone: 'HST',
      sendOn: '1,2,3,4,5,6,7',
      sendFromOneOffice: 'true',
      fromOfficeId: '11',
      clientId: '',
    }))

  it.each([
    ['EDIT', { textBlastName: 'Spring sale', textBlastId: 12, startTime: '09:00 AM', clientId: 7 }],
    ['COPY', { textBlastName: 'Spring sale-copy', textBlastId: undefined, startTime: '04:10 PM', clientId: '' }],
  ] as const)('that a support user sends in the mode %s has the right id, name, time and client', (forWhat, expected) =>
    expect(textBlastRequest(...editor('oneTime', { forWhat, data: blast }, {}, { isSupport: true }))).toMatchObject(
      expected,
    ),
  )

  it.each([
    ['was sent right away', { now: true }, { startDate: '2025-03-05', timeZone: '' }],
    ['has an invalid window', { endTime: 'noon' }, { startDate: '2025-03-07', timeZone: '' }],
  ])('opens with the schedule of a new one where the stored blast %s', (_case, record, schedule) => {
    const data = readBlast('oneTime', { ...stored, ...record })
    expect(toForm('oneTime', { forWhat: 'EDIT', data }, now)).toMatchObject({
      ...schedule,
      window: { from: '16:10', to: '19:10' },
    })
  })

  it('that is written late in the evening has a time window that ends with the day', () =>
    expect(toForm('oneTime', {}, dayjs('2025-03-05T22:00')).window).toEqual({ from: '22:10', to: '23:59' }))

  it('is saved as a draft with a date without leading zeros, and without an empty client', () => {
    const draft = draftRequest(...editor('oneTime', { forWhat: 'COPY', data: blast }))
    expect(draft).toMatchObject({ startDate: '2025-3-7', shortenUrl: 'false', clientId: undefined })
    expect(draft).not.toHaveProperty('status')
  })

  it('sends no contact lists if the account hides them', () =>
    expect(
      dailyLimitRequest(
        ...editor(
          'oneTime',
          {},
          { lists: ['ALL'], suppressLists: ['PRIOR'], mediaIds: ['3'] },
          { hideContactLists: true },
        ),
      ),
    ).toMatchObject({ listShortName: '', suppressLists: '', mms: true }))

  it('sends a lowercase "am" or "pm" to a test server', () => {
    const replaced = jest.replaceProperty(settings, 'serverUrl', 'https://qa.example/')
    expect(textBlastRequest(...editor('oneTime'))).toMatchObject({ startTime: '04:00 pm', resumeStartTime: '10:00 AM' })
    replaced.restore()
  })

  it('keeps everything that its template suppresses', () => {
    const campaignTemplateDetails = { SUPPRESS_TAGS: '4,99', SUPPRESS_LISTS: 'PRIOR', SUPPRESS_BLAST_IDS: '12' }
    const data = readTemplate('oneTime', { id: 1, campaignTemplateDetails })
    expect(textBlastRequest(...editor('oneTime', { forWhat: 'NEW_TEMPLATE', data }))).toMatchObject({
      suppressTagIds: '4,99',
      suppressLists: 'PRIOR',
      suppressBlastIds: '12',
    })
  })
})

describe('a recurring blast', () => {
  it.each([
    ['untouched zeros', ['Weeks', 0, 0], {}, ['Weeks', 0, 0]],
    ['a monthly day that is not shown', ['MONTHS', 2, 3], { recurringNumber: '2' }, ['MONTHS', '2', '3']],
    [
      'weeks turned into months',
      ['Weeks', 0, 3],
      { recurringInterval: 'Months', recurringWeekOfMonth: '2' },
      ['Months', '2', 0],
    ],
    ['months turned into days', ['Months', 2, 3], { recurringInterval: 'Days' }, ['Days', 0, 0]],
  ] as const)(
    'sends the right repeat rule with %s',
    (_case, [recurringInterval, recurringWeekOfMonth, recurringDayOfWeek], change, sent) => {
      const data = readBlast('recurring', { recurringInterval, recurringWeekOfMonth, recurringDayOfWeek })
      const request = recurringBlastRequest(...editor('recurring', { forWhat: 'EDIT', data }, change))
      expect([request.recurringInterval, request.recurringWeekOfMonth, request.recurringDayOfWeek]).toEqual(sent)
    },
  )

  it('that has begun and has no end date isn’t given one in the past when it is edited', () => {
    const data = readBlast('recurring', { ...stored, startDate: '2025-02-01' })
    expect(toForm('recurring', { forWhat: 'EDIT', data }, now)).toMatchObject({
      startDate: '2025-02-01',
      endDate: '2025-03-05',
    })
  })
})

describe.each(['oneTime', 'recurring'] as const)('a copy of a %s blast', (family) => {
  it.each([
    ['keeps the days that are still to come', '2025-03-07', '2025-04-01', ['2025-03-07', '2025-04-01']],
    ['starts today if the blast has begun', '2025-03-01', '2025-04-01', ['2025-03-05', '2025-04-01']],
    ['doesn’t end before it starts', '2025-02-01', '2025-03-01', ['2025-03-05', '2025-03-05']],
  ])('%s', (_case, startDate, endDate, expected) => {
    const data = readBlast(family, { ...stored, startDate, endDate })
    const copy = toForm(family, { forWhat: 'COPY', data }, now)
    expect([copy.startDate, copy.endDate]).toEqual(expected)
  })
})

it.each([
  ['oneTime', 'EDIT', '09:00', 'PST'],
  ['oneTime', 'COPY', '16:10', ''],
  ['recurring', 'COPY', '09:00', 'PST'],
] as const)('%s in the mode %s: the start time and the time zone come from the same place', (...row) => {
  const [family, forWhat, from, timeZone] = row
  expect(toForm(family, { forWhat, data: readBlast(family, stored) }, now)).toMatchObject({
    timeZone,
    window: { from },
  })
})

it.each([
  ['specific', ['true', 'false', '12', '12'], ['false', '12']],
  ['associated', ['false', 'true', undefined, ''], ['true', '']],
  ['associatedThenSpecific', ['false', 'true', '12', '12'], ['true', '12']],
] as const)('sends the office option %s in the format of each family', (officeOption, asRecurring, asDrip) => {
  const blast = recurringBlastRequest(...editor('recurring', {}, { officeOption, officeId: '12' }))
  const { campaignDetails } = dripCampaignRequest(...editor('drip', {}, { officeOption, officeId: '12' }))
  expect([blast.sendFromOneOffice, blast.sendFromAssociatedOffice, blast.fromOfficeId, blast.officeId]).toEqual(
    asRecurring,
  )
  expect([campaignDetails.sendFromAssociatedOffice, campaignDetails.sendFromOffice]).toEqual(asDrip)
  expect(readBlast('recurring', blast).officeOption).toBe(officeOption)
  expect(readBlast('drip', { campaignDetails }).officeOption).toBe(officeOption)
})

it('saves a copy of a drip template as a new one, with its window, its event date and its steps', () => {
  const data = readTemplate('drip', {
    id: 5,
    clientId: 7,
    access: 'public',
    campaignTemplateDetails: {
      START_TIME: '08:30 AM',
      END_TIME: '06:00 PM',
      DRIP_CAMPAIGN_DETAILS: { name: 'Welcome', eventDate: '12/31/2030', stopOnResponse: 'false', suppressTagId: '8' },
      MESSAGES_DETAILS: [
        { beforeOrAfter: 'Before', reminderNumber: 0, reminderType: 'Days', message: 'Hi', mediaFileIds: '9,2' },
      ],
    },
  })
  expect(templateRequest('drip', ...editor('drip', { forWhat: 'COPY_TEMPLATE', data }))).toMatchObject({
    query: { campaignId: '15', campaignTemplateId: undefined, clientId: undefined },
    body: {
      access: 'public',
      startTime: '08:30 AM',
      suppressTagIds: '8',
      campaignDetails: { name: 'Welcome-copy', eventDate: '12/31/2030', stopOnResponse: 'false' },
      messagesDetails: [{ beforeOrAfter: 'BEFORE', reminderNumber: '0', mediaFileIds: '9,2' }],
    },
  })
})
