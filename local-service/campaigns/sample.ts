import { diaryOf } from '../appointments/diary'
import { libraryOf } from '../content/library'
import type { Client } from '../core/state'
import { harborLaneId } from '../session/sample'
import type { Code, Content } from './catalogue'

export const engagementTypes = (client: Client) =>
  (client.id === harborLaneId
    ? ['Tax return', 'Bookkeeping', 'Payroll', 'Audit support']
    : ['New customer', 'Membership']
  ).map((engagementType, index) => ({
    id: Number(client.id) * 10 + index,
    engagementType,
    engagementName: engagementType,
    engagementDetails: null,
    engagementPlaceholders: {
      firstName: '<FIRST_NAME>',
      name: '<ENGAGEMENT_NAME>',
      ...(index % 2 === 0 && { due: '<ENGAGEMENT_DUE_DATE>' }),
    },
  }))

/** Functions that return the comma-separated ids of a client's services, tags and so on, chosen by their indexes. */
function idsOf(client: Client) {
  const among =
    (all: { id: string | number }[]) =>
    (...places: number[]) =>
      places.flatMap((place) => all[place]?.id ?? []).join(',')
  return {
    services: among(diaryOf(client).services),
    tags: among(client.tags),
    files: among(libraryOf(client)),
    type: among(engagementTypes(client)),
  }
}

type Step = [lag: string | number, unit: string, text: string, media?: string]

const steps =
  (names: (n: number) => string[]) =>
  (...messages: Step[]): Content =>
    Object.assign(
      {},
      ...messages.map((step, index) =>
        Object.fromEntries(names(index + 1).map((name, place) => [name, step[place] ?? ''])),
      ),
    )

const reminders = steps((n) => [`reminder${n}Lag`, `reminder${n}Type`, `reminder${n}Text`, `reminder${n}MediaFileIds`])
const followUps = steps((n) => [`followUp${n}Lag`, `followUp${n}type`, `followUp${n}Text`, `followUp${n}MediaFileIds`])
const afterEngagement = steps((n) => [
  `FOLLOWUP_${n}_LAG`,
  `FOLLOWUP_${n}_TYPE`,
  `FOLLOWUP_${n}_TEXT`,
  `FOLLOWUP_${n}_MEDIA_FILE_IDS`,
])
const beforeEngagement = steps((n) => [
  `REMINDER_INTERVAL_${n}`,
  `REMINDER_${n}_TYPE`,
  `REMINDER_${n}_TEXT`,
  `REMINDER_${n}_MEDIA_FILE_IDS`,
])

const leadOption = (days: 'WEEK' | 'SAT' | 'SUN', text: string, [start, end]: string[] = [], media = '') => ({
  [days === 'WEEK' ? 'SEND_ON_WEEK_DAYS' : `SEND_ON_${days}`]: String(start !== undefined),
  [`SEND_ON_${days}_TEXT`]: text,
  [`SEND_ON_${days}_START_TIME`]: start ?? '',
  [`SEND_ON_${days}_END_TIME`]: end ?? '',
  [`SEND_ON_${days}_MEDIA_FILE_IDS`]: media,
})

const confirmations = (serviceId: string, createdText: string, createdMediaFileIds = '') => ({
  serviceId,
  sendOnCreate: true,
  createdText,
  createdMediaFileIds,
  sendOnUpdate: true,
  updatedText: 'Hi <FIRST_NAME>, your appointment has been moved.',
  updatedMediaFileIds: '',
  sendOnCancel: false,
  cancelledText: 'Hi <FIRST_NAME>, your appointment is cancelled.',
  cancelledMediaFileIds: '',
})

const nextYear = new Date().getFullYear() + 1

const season = (days: number[], text: string, media = ''): Content =>
  Object.assign(
    { startTime: '09:00 AM', endTime: '06:00 PM', zemExpirationDate: `2/15/${nextYear}` },
    ...['Hi', 'Hello again', 'One last note'].map((greeting, index) => ({
      [`reminder${index + 1}Days`]: days[index],
      [`reminder${index + 1}ZemText`]: `${greeting} <FIRST_NAME>, ${text} Early birds get the best times.`,
      [`reminder${index + 1}NonZemText`]: `${greeting} <FIRST_NAME>, ${text} There is still time.`,
      [`zemReminder${index + 1}MediaFileId`]: index === 0 ? media : '',
      [`nonZemReminder${index + 1}MediaFileId`]: '',
    })),
  )

const open = (start: string, end: string) => ({ start, end })

const officeHours = {
  sunday: null,
  ...Object.fromEntries(
    ['monday', 'tuesday', 'wednesday', 'thursday'].map((day) => [day, open('09:00 AM', '05:00 PM')]),
  ),
  saturday: open('09:00 AM', '01:00 PM'),
  friday: open('09:00 AM', '05:00 PM'),
}

const responder = (responseText: string, responseMediaFileIds = '') => ({
  messageDetails: [{ responseText, responseMediaFileIds, officeHours }],
})

const typedHours = { startTime: '09:00 AM', endTime: '05:00 PM', sendOn: '2,3,4,5,6' }
const genericHours = { startTime: '09:00:00', endTime: '17:30:00', sendOn: '2,3,4,5,6' }

const disbursement = (mode: string, delay: string | number, unit: string, text: string, media = '') => ({
  DISBURSEMENT_MODE: mode,
  DELAY_DURATION: delay,
  DELAY_TYPE: unit,
  MESSAGE_TEMPLATE: text,
  MEDIA_FILE_IDS: media,
})

/** The content of an account's campaigns before anyone changes them, to which the app can reset them */
export function factoryDefaults(client: Client): Record<Code, Content> {
  const { services, tags, type } = idsOf(client)
  const forFirstService = (row: Content) => (services(0) ? [{ ...row, serviceId: services(0) }] : [])
  const reminder = forFirstService({
    numberOfMessages: 1,
    ...reminders([1, 'Days', 'Hi <FIRST_NAME>, see you tomorrow.']),
  })
  const stopping = { numberOfMessages: 1, stopOnResponse: true }
  const forFirstType = (row: Content) => ({ ...genericHours, messageDetails: [{ ENGAGEMENT_ID: type(0), ...row }] })
  const welcome = 'Hi <FIRST_NAME>, thank you for getting in touch.'

  return {
    BG: { fromTime: '10:00 AM', toTime: '04:00 PM', greeting_temp: 'Happy birthday, <FIRST_NAME>!', mediaFileIds: '' },
    AHR: responder('We are closed right now and will answer when we are back.'),
    AAR: responder('Thank you for your text. We will answer soon.'),
    STL: {
      messageDetails: tags(0)
        ? [
            {
              TAG_ID: tags(0),
              ...leadOption('WEEK', welcome, ['9:00 AM', '5:00 PM']),
              ...leadOption('SAT', welcome),
              ...leadOption('SUN', welcome),
            },
          ]
        : [],
    },
    APA: {
      messageDetails: forFirstService({
        responseText: 'Hi <FIRST_NAME>, please come five minutes early.',
        responseMediaFileIds: '',
      }),
    },
    AC: {
      ...genericHours,
      messageDetails: forFirstService(confirmations('', 'Hi <FIRST_NAME>, your appointment is booked.')),
    },
    AP: { ...genericHours, messageDetails: reminder },
    AR: { ...typedHours, appointmentReminderServices: reminder },
    MA: {
      ...typedHours,
      apptStatus: 'Missed',
      missedAppointmentService: forFirstService({
        ...stopping,
        ...reminders([0, 'ASAP', 'Hi <FIRST_NAME>, we missed you today.']),
      }),
    },
    CAF: {
      ...typedHours,
      apptStatus: 'Completed',
      appointmentServicesFollowUp: forFirstService({
        ...stopping,
        ...followUps([1, 'Days', 'Thank you for coming, <FIRST_NAME>.']),
      }),
    },
    PY: season([14, -1, -1], 'it is time for your yearly visit.'),
    RR: season([7, -1, -1], 'do you know somebody we could help?'),
    OH: season([7, -1, -1], 'your return is waiting for you.'),
    NRC: {
      ...season([7, -1, -1], 'we would love to see you again.'),
      nrcDiscount: '%10',
      nrcExpirationDate: `4/15/${nextYear}`,
    },
    RA: {
      ...genericHours,
      messageDetails: [{ MESSAGE_TEMPLATE: 'Hi <FIRST_NAME>, your return was accepted.', MEDIA_FILE_IDS: '' }],
    },
    RD: {
      ...genericHours,
      messageDetails: [
        disbursement('ELECTRONIC', '0', 'Minutes', 'Hi <FIRST_NAME>, your refund is on its way.'),
        disbursement('PAPER_CHECK', '0', 'Minutes', 'Hi <FIRST_NAME>, your check is ready.'),
      ],
    },
    EC: forFirstType({ ENGAGEMENT_TEXT: 'Hi <FIRST_NAME>, we have started.', ENGAGEMENT_MEDIA_FILE_IDS: '' }),
    EF: forFirstType({
      NUMBER_OF_MESSAGES: '1',
      ...afterEngagement(['1', 'weeks', 'Hi <FIRST_NAME>, how did we do?']),
    }),
    ER: forFirstType({
      NUMBER_OF_MESSAGES: '1',
      ...beforeEngagement(['1', 'days', 'Hi <FIRST_NAME>, a date is coming up.']),
    }),
  }
}

export const runningAtFirst = (client: Client): Code[] =>
  client.id === harborLaneId ? ['BG', 'AHR', 'AC', 'AR', 'MA', 'PY', 'RA', 'EC'] : ['AR']

/** Harbor Lane's changed campaigns, with old and untidy data as real accounts have it. Others have changed none. */
export function ownCampaigns(client: Client): Partial<Record<Code, Content>> {
  if (client.id !== harborLaneId) return {}
  const { services, tags, files, type } = idsOf(client)
  const weekend = 'Hi <FIRST_NAME>, thank you for writing. We will call you on Monday.'

  return {
    BG: {
      fromTime: '09:30 AM',
      toTime: '05:00 PM',
      greeting_temp: 'Happy birthday, <FIRST_NAME>! All of us at Harbor Lane wish you a wonderful year.',
      mediaFileIds: files(3),
    },
    AHR: responder('Harbor Lane is closed right now. We will answer first thing in the morning.', files(0)),
    STL: {
      messageDetails: [
        {
          TAG_ID: tags(6),
          ...leadOption(
            'WEEK',
            'Welcome, <FIRST_NAME>! When may we call you today?',
            ['09:00 AM', '5:30 PM'],
            files(0),
          ),
          ...leadOption('SAT', weekend, ['10:00 AM', '1:00 PM']),
          ...leadOption('SUN', ''),
        },
        {
          TAG_ID: tags(3, 4),
          ...leadOption('WEEK', 'Hi <FIRST_NAME>, Sam will look at your books this week.', ['8:00 AM', '6:00 PM']),
          ...leadOption('SAT', weekend),
          ...leadOption('SUN', weekend),
        },
      ],
    },
    APA: {
      messageDetails: [
        {
          serviceId: services(0, 1),
          responseText: 'Hi <FIRST_NAME>, please bring your W-2s and a photo ID.',
          responseMediaFileIds: files(5, 4),
        },
        {
          serviceId: services(19),
          responseText: 'Hi <FIRST_NAME>, we look forward to meeting you.',
          responseMediaFileIds: '',
        },
      ],
    },
    AC: {
      ...genericHours,
      sendInMinutes: 15,
      messageDetails: [
        confirmations(
          services(0, 1, 3),
          'Hi <FIRST_NAME>, you are booked at Harbor Lane. Here is what to bring.',
          files(1),
        ),
        {
          ...confirmations(services(7), 'Hi <FIRST_NAME>, we look forward to your business return.'),
          sendOnCancel: 'true',
        },
      ],
    },
    AP: {
      ...genericHours,
      endTime: '23:59:59',
      messageDetails: [
        {
          serviceId: services(0),
          numberOfMessages: '3',
          ...reminders(
            [7, 'Days', 'Hi <FIRST_NAME>, one week to go: time to collect your forms.', files(1)],
            ['2', 'days', 'Hi <FIRST_NAME>, is anything still missing?'],
            [3, 'HOURS', 'See you soon, <FIRST_NAME>. Parking is behind the house.'],
          ),
        },
        { serviceId: services(12), ...reminders([1, 'Days', 'Hi <FIRST_NAME>, please upload your statements.']) },
      ],
    },
    AR: {
      ...typedHours,
      sendOn: '2,3,4,5,6,7',
      appointmentReminderServices: [
        {
          serviceId: services(0, 1),
          numberOfMessages: 2,
          ...reminders(
            [1, 'Days', 'Hi <FIRST_NAME>, we see you tomorrow. Reply C to confirm.'],
            ['2', 'hours', 'See you in two hours, <FIRST_NAME>.', files(0)],
          ),
        },
        {
          serviceId: services(2),
          numberOfMessages: '1',
          ...reminders([4, 'Hours', 'Hi <FIRST_NAME>, the drop-off box is at the front desk.']),
        },
      ],
    },
    MA: {
      ...typedHours,
      apptStatus: 'Missed',
      missedAppointmentService: [
        {
          serviceId: services(0, 1),
          numberOfMessages: 2,
          stopOnResponse: 'true',
          ...reminders(
            [0, 'ASAP', 'Hi <FIRST_NAME>, we missed you today. Is all well?'],
            ['2', 'days', 'Hi <FIRST_NAME>, shall we find a new time?', files(0)],
          ),
        },
        {
          serviceId: services(7),
          numberOfMessages: '3',
          stopOnResponse: 'false',
          ...reminders(
            [30, 'Minutes', 'Hi <FIRST_NAME>, we are waiting for you.'],
            [1, 'Days', 'Hi <FIRST_NAME>, your deadline is near.'],
            [1, 'Weeks', 'Hi <FIRST_NAME>, shall we file an extension?'],
          ),
        },
      ],
    },
    CAF: {
      ...typedHours,
      apptStatus: 'Signed and filed',
      appointmentServicesFollowUp: [
        {
          serviceId: services(0, 3),
          numberOfMessages: 2,
          stopOnResponse: false,
          ...followUps(
            [1, 'asap', 'Thank you for coming in, <FIRST_NAME>.'],
            [2, 'Weeks', 'Hi <FIRST_NAME>, has your refund arrived?', files(1)],
          ),
        },
      ],
    },
    PY: season([21, 7, -1], 'you came to us about this time last year.', files(2)),
    RR: season([3, 14, 30], 'a friend of yours gets 20 dollars off with your name.', files(0, 1)),
    OH: season([5, -1, 20], 'we still need a few papers to finish your return.', files(0, 5)),
    NRC: {
      ...season([10, 20, -1], "come back and save on this year's return.", files(2)),
      nrcDiscount: '$25',
      nrcExpirationDate: `4/15/${nextYear}`,
    },
    RA: {
      ...genericHours,
      messageDetails: [
        { MESSAGE_TEMPLATE: 'Good news, <FIRST_NAME>: your return was accepted today.', MEDIA_FILE_IDS: files(0) },
      ],
    },
    RD: {
      ...genericHours,
      messageDetails: [
        disbursement('PAPER_CHECK', 2, 'HOURS', 'Hi <FIRST_NAME>, your refund check is at our front desk.', files(0)),
        disbursement('ELECTRONIC', '15', 'Minutes', 'Hi <FIRST_NAME>, your refund is on its way to your bank.'),
      ],
    },
    EC: {
      ...genericHours,
      sendInMinutes: '5',
      messageDetails: [
        {
          ENGAGEMENT_ID: type(0),
          ENGAGEMENT_TEXT: 'Hi <FIRST_NAME>, we have started on your <ENGAGEMENT_NAME>.',
          ENGAGEMENT_MEDIA_FILE_IDS: files(1),
        },
        {
          ENGAGEMENT_ID: Number(type(2)),
          ENGAGEMENT_TEXT: 'Hi <FIRST_NAME>, your payroll is with us now.',
          ENGAGEMENT_MEDIA_FILE_IDS: '',
        },
      ],
    },
    EF: {
      ...genericHours,
      messageDetails: [
        {
          ENGAGEMENT_ID: type(0),
          NUMBER_OF_MESSAGES: 2,
          ...afterEngagement(
            [3, 'Days', 'Hi <FIRST_NAME>, any questions about your <ENGAGEMENT_NAME>?'],
            ['2', 'WEEKS', 'Hi <FIRST_NAME>, would you leave us a review?', files(0)],
          ),
        },
        {
          ENGAGEMENT_ID: type(1),
          NUMBER_OF_MESSAGES: '3',
          ...afterEngagement(
            ['1', 'weeks', 'Hi <FIRST_NAME>, your books are up to date.'],
            ['1', 'months', 'Hi <FIRST_NAME>, your first monthly report is ready.'],
            ['3', 'months', 'Hi <FIRST_NAME>, time for the quarterly review.'],
          ),
        },
      ],
    },
    ER: {
      ...genericHours,
      messageDetails: [
        {
          ENGAGEMENT_ID: type(0),
          NUMBER_OF_MESSAGES: '2',
          ...beforeEngagement(
            [7, 'days', 'Hi <FIRST_NAME>, your papers are due on <ENGAGEMENT_DUE_DATE>.', files(1)],
            ['24', 'Hours', 'Hi <FIRST_NAME>, tomorrow is the day.'],
          ),
        },
      ],
    },
  }
}
