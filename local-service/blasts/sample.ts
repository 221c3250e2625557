import { localDay } from '../conversations/records'
import type { Client } from '../core/state'
import { dayMs, minuteMs, onWorkday } from '../core/time'
import { harborLaneId, soloId } from '../session/sample'
import type { Drip, OneTimeBlast, RecurringBlast, Blasts, Template } from './records'

const inDays = (days: number) => Date.now() + days * dayMs

const greeting = (words: string) => `Hi <FIRST_NAME>, ${words}\n\nReply Stop to Unsubscribe`

const mailing = ({ offices }: Client, days: number) => ({
  listShortName: '',
  tagIds: '',
  suppressLists: '',
  suppressBlastIds: '',
  mediaFileIds: '',
  startDate: localDay(onWorkday(inDays(days))),
  startTime: '09:00 AM',
  endTime: '12:30 PM',
  resumeStartTime: '10:30 AM',
  resumeEndTime: '04:00 PM',
  timeZone: 'EST',
  sendOn: '2,3,4,5,6',
  proceedWithCadence: 'false' as const,
  sendFromOneOffice: 'true' as const,
  fromOfficeId: offices[0]?.id,
})

const ownOfficeFirst = { sendFromOneOffice: 'false', sendFromAssociatedOfficeFirst: 'true' } as const

type Details = Pick<OneTimeBlast, 'id' | 'textBlastName' | 'status' | 'tagIds' | 'textTemplate'> & Partial<OneTimeBlast>

/** A one-time blast that starts `days` from today. Completed ones get their messages in `sendSampleBlasts`. */
const oneTime = (client: Client, days: number, details: Details): OneTimeBlast => ({
  ...mailing(client, days),
  suppressTagIds: '',
  now: 'false',
  sendFromAssociatedOfficeFirst: 'false',
  username: client.owner,
  reached: [],
  ...details,
})

/** The time of day `hours` from now: "04:30 PM" */
const clockIn = (hours: number) =>
  new Date(Date.now() + hours * 60 * minuteMs).toLocaleTimeString('en-US', { hour: '2-digit', minute: '2-digit' })

const step = (reminderNumber: string, reminderType: string, words: string, mediaFileIds = '') => ({
  beforeOrAfter: 'AFTER' as const,
  reminderNumber,
  reminderType,
  message: `Hi <FIRST_NAME>, ${words}`,
  mediaFileIds,
})

function harborLane(client: Client): Blasts {
  const blasts = [
    oneTime(client, 4, {
      id: 6101,
      textBlastName: 'Bring your documents this week',
      textTemplate: greeting('please bring your documents this week, so that your return is filed in time.'),
      status: 'SCHEDULED',
      tagIds: '1,2',
      suppressTagIds: '6',
      suppressLists: 'PROSPECTS',
      suppressBlastIds: '6104',
      mediaFileIds: '303,302',
      ...ownOfficeFirst,
      fromOfficeId: 12,
    }),
    // This blast has only just started, so it has no recipients yet.
    oneTime(client, 0, {
      id: 6102,
      textBlastName: 'Saturday hours',
      textTemplate: greeting('did you know that we are open on Saturdays, too? From 9 to 1, without an appointment.'),
      status: 'SENDING',
      tagIds: '1,7,4,5',
      startDate: localDay(Date.now()),
      startTime: clockIn(0),
      endTime: clockIn(3),
      sentAt: Date.now(),
      doneAt: inDays(1),
    }),
    oneTime(client, -2, {
      id: 6103,
      textBlastName: 'Quarterly estimates are due',
      textTemplate: greeting('your estimated payment is due on the 15th. Text us if you are unsure of the amount.'),
      status: 'STOPPED',
      tagIds: '4',
      suppressTagIds: '8',
      startTime: '10:00 AM',
    }),
    oneTime(client, -17, {
      id: 6104,
      textBlastName: 'How to read your new payroll summary, and whom to ask',
      textTemplate: greeting('your payroll summary has a new look. This sheet explains it.'),
      status: 'COMPLETED',
      tagIds: '5',
      mediaFileIds: '305',
      startTime: '02:30 PM',
      endTime: '05:30 PM',
    }),
    oneTime(client, 0, {
      id: 6105,
      textBlastName: 'Welcome to the office',
      textTemplate: greeting('welcome to <COMPANY_NAME>! You can text this number any time.'),
      status: 'DRAFT',
      tagIds: '7',
      now: 'true',
    }),
    oneTime(client, -24, {
      id: 6106,
      textBlastName: 'W-2s are ready',
      textTemplate: greeting('the W-2s for your staff are ready at harborlane.example/portal'),
      status: 'COMPLETED',
      tagIds: '5,4',
      startTime: '08:00 AM',
    }),
  ]

  const monthly: RecurringBlast = {
    ...mailing(client, -40),
    id: 6201,
    recurringTextBlastName: 'Bank statements, please',
    messageTemplate: greeting('a new month has begun. Please upload your bank statement.'),
    tagIds: '4',
    listShortName: 'CURRENT',
    suppressTags: '8',
    suppressLists: 'PROSPECTS',
    suppressBlastIds: '6202',
    mediaFileIds: '301',
    endDate: localDay(inDays(300)),
    recurringNumber: '1',
    recurringInterval: 'MONTHS',
    recurringWeekOfMonth: 1,
    recurringDayOfWeek: 3,
    sendFromAssociatedOffice: 'false',
  }
  const weekly: RecurringBlast = {
    ...monthly,
    ...mailing(client, 3),
    id: 6202,
    recurringTextBlastName: 'Hours for payroll',
    messageTemplate: greeting('may we have this week’s hours by noon?'),
    tagIds: '5',
    suppressTags: '',
    recurringInterval: 'Weeks',
    recurringWeekOfMonth: 0,
    recurringDayOfWeek: 5,
  }

  const welcome: Drip = {
    id: 6301,
    campaignId: '15',
    type: 'DripCampaign',
    isActive: true,
    startTime: '08:30 AM',
    endTime: '06:00 PM',
    sendOn: '2,3,4,5,6',
    campaignDetails: {
      name: 'First weeks with us',
      description: 'Three texts for every new client',
      customerTagId: '7',
      suppressTagId: '8',
      eventDate: '',
      stopOnResponse: 'false',
      sendFromAssociatedOffice: 'true',
      sendFromOffice: 11,
    },
    messagesDetails: [
      step('1', 'Days', 'welcome! Here is where to park when you come by.', '302'),
      step('1', 'Weeks', 'have you found your way round the portal?'),
      step('1', 'Months', 'how was your first month with us?'),
    ],
    // A drip campaign is for customers who get its tag from now on, so nobody has received this one yet.
    reached: [],
  }
  const deadline: Drip = {
    ...welcome,
    id: 6302,
    isActive: false,
    campaignDetails: {
      ...welcome.campaignDetails,
      name: 'Extension deadline',
      description: 'Counts down to October 15',
      customerTagId: '6',
      suppressTagId: '',
      eventDate: `10/15/${new Date().getFullYear() + 1}`,
      stopOnResponse: 'true',
    },
    messagesDetails: [{ ...step('2', 'Weeks', 'your extension ends in two weeks.'), beforeOrAfter: 'BEFORE' }],
  }

  const template = (id: number, campaignId: string, tagIds: string, details: object): Template => ({
    id,
    campaignId,
    access: 'private',
    tagIds,
    details: { ...details },
  })
  const templates = [
    template(6401, '6', '2', {
      ...blasts[0],
      textBlastName: 'Documents are missing',
      messageTemplate: greeting('a few documents are still missing for your return. Could you send them this week?'),
      suppressTags: '6',
    }),
    {
      ...template(6402, '6', '1', {
        ...blasts[4],
        textBlastName: 'Tax season opens',
        messageTemplate: greeting('tax season has opened. Book your visit by replying to this text.'),
      }),
      access: 'public',
      publishedAt: inDays(-60),
    },
    template(6403, '11', '4', {
      ...monthly,
      recurringTextBlastName: 'Monthly reminder',
      sendFromAssociatedOfficeFirst: 'false',
    }),
    template(6404, '15', '6', {
      ...deadline,
      campaignDetails: { ...deadline.campaignDetails, name: 'Countdown', suppressTagId: '8' },
    }),
  ]

  return { oneTime: blasts, recurring: [monthly, weekly], drips: [welcome, deadline], templates }
}

export function sampleBlasts(client: Client): Blasts {
  if (client.id === harborLaneId) return harborLane(client)
  const holidays = oneTime(client, -9, {
    id: Number(client.id),
    textBlastName: 'Our holiday hours',
    textTemplate: greeting('<COMPANY_NAME> closes early on Friday.'),
    status: 'COMPLETED',
    tagIds: String(client.tags[0]?.id ?? ''),
  })
  return {
    oneTime: client.id === soloId || client.customers.size === 0 ? [] : [holidays],
    recurring: [],
    drips: [],
    templates: [],
  }
}
