import dayjs, { type Dayjs } from 'dayjs'
import { SERVER_DAY } from '@/app/dateUtils'
import { settings } from '@/app/settings'
import { timeOf, wireTime } from '@/app/timeOfDay'
import { isSameWord } from '@/app/values'
import { inWeekOrder } from '@/app/weekDays'
import { BLAST_FAMILIES, type Family } from '@/blasts/families'
import type { TemplateQuery } from '@/services/blastTemplates'
import type { Body } from '@/services/http'
import { noneIfZero, type BlastForm } from './blastForm'
import type { BlastEditorParams } from './modes'

/** What a request needs besides the form */
export type Setting = BlastEditorParams & {
  now: Dayjs
  isSupport: boolean
  hideContactLists: boolean
  /** The codes of the time zones, in the server's order */
  timeZones: string[]
  /** The id of the account's office, if there is exactly one: the default for a form without an office */
  onlyOfficeId?: string
}

export type TextBlastRequest = ReturnType<typeof textBlastRequest>
export type RecurringBlastRequest = ReturnType<typeof recurringBlastRequest>
export type DripCampaignRequest = ReturnType<typeof dripCampaignRequest>

/** The stored blast that the request updates, if any */
const editedBlastOf = ({ forWhat, data }: Setting) => (forWhat === 'EDIT' ? data : undefined)

const clientOf = (setting: Setting) => editedBlastOf(setting)?.clientId ?? setting.clientId

function senderOf({ officeOption, officeId }: BlastForm, { onlyOfficeId }: Setting) {
  return {
    sendFromOneOffice: String(officeOption === 'specific'),
    sendFromAssociatedOfficeFirst: String(officeOption !== 'specific'),
    fromOfficeId: officeOption === 'associated' ? '' : officeId || onlyOfficeId || '',
  }
}

const audienceOf = (form: BlastForm, { hideContactLists }: Setting) => ({
  listShortName: hideContactLists ? '' : form.lists.join(),
  tagIds: form.tagIds.join(),
  suppressLists: hideContactLists ? '' : form.suppressLists.join(),
  suppressBlastIds: form.suppressBlastIds.join(),
})

const hoursOf = ({ window, days }: Pick<BlastForm, 'window' | 'days'>) => ({
  startTime: wireTime(window.from),
  endTime: wireTime(window.to),
  sendOn: inWeekOrder(days).join(),
})

/** Blasts that are sent right away always use the time zone at this index of the server's list. */
const SEND_NOW_ZONE = 5

/** The fields that one-time and recurring blasts share, in requests and in templates */
function sharedFieldsOf(form: BlastForm, setting: Setting) {
  const { now, timeZones } = setting
  const { startDate, window, timeZone } = form.isSchedule
    ? form
    : {
        startDate: now.format(SERVER_DAY),
        window: { from: timeOf(now), to: timeOf(now.add(3, 'hour')) },
        timeZone: timeZones[SEND_NOW_ZONE] ?? '',
      }
  return {
    ...audienceOf(form, setting),
    mediaFileIds: form.mediaIds.join(),
    startDate,
    ...hoursOf({ window, days: form.days }),
    resumeStartTime: wireTime(form.resumeWindow.from),
    resumeEndTime: wireTime(form.resumeWindow.to),
    timeZone,
    proceedWithCadence: 'false',
    ...senderOf(form, setting),
  }
}

// One-time blasts

export const dailyLimitRequest = (form: BlastForm, setting: Setting) => ({
  ...audienceOf(form, setting),
  suppressTagIds: form.suppressTagIds.join(),
  mms: form.mediaIds.length > 0,
})

const oneTimeOf = (form: BlastForm, setting: Setting) => ({
  textBlastName: form.name.trim(),
  ...sharedFieldsOf(form, setting),
  now: String(!form.isSchedule),
  allowCreatingTextBlastWithBlackListedPhrases: '',
})

const oneTimeBlastOf = (form: BlastForm, setting: Setting) => ({
  ...oneTimeOf(form, setting),
  textTemplate: form.message.trim(),
  suppressTagIds: form.suppressTagIds.join(),
  textBlastId: editedBlastOf(setting)?.id,
})

export function textBlastRequest(form: BlastForm, setting: Setting) {
  const blast = oneTimeBlastOf(form, setting)
  // The test servers only accept a lowercase "am" or "pm" in these two fields.
  const inServerCase = (time: string) => (settings.serverUrl.includes('qa') ? time.toLowerCase() : time)
  return {
    ...blast,
    startTime: inServerCase(blast.startTime),
    endTime: inServerCase(blast.endTime),
    clientId: (setting.isSupport && clientOf(setting)) || '',
    status: '',
  }
}

export function draftRequest(form: BlastForm, setting: Setting) {
  const blast = oneTimeBlastOf(form, setting)
  return {
    ...blast,
    startDate: dayjs(blast.startDate).format('YYYY-M-D'),
    shortenUrl: 'false',
    clientId: clientOf(setting),
  }
}

// Recurring blasts

/**
 * The form shows a day of the week for weekly blasts, and a week of the month for monthly ones. A value that isn't
 * shown is sent as stored, or as 0 if the user has changed the interval.
 */
function repeatOf(form: BlastForm, { data }: Setting) {
  const { recurringNumber, recurringInterval } = form
  const stored = data && isSameWord(data.repeat.interval, recurringInterval) ? data.repeat : undefined
  const keyFor = (interval: string, chosen: string, kept = '') =>
    (isSameWord(recurringInterval, interval) ? chosen : noneIfZero(kept)) || 0
  return {
    recurringNumber,
    recurringInterval,
    recurringWeekOfMonth: keyFor('Months', form.recurringWeekOfMonth, stored?.weekOfMonth),
    recurringDayOfWeek: keyFor('Weeks', form.recurringDayOfWeek, stored?.dayOfWeek),
  }
}

const recurringOf = (form: BlastForm, setting: Setting) => ({
  recurringTextBlastName: form.name.trim(),
  messageTemplate: form.message.trim(),
  suppressTags: form.suppressTagIds.join(),
  ...sharedFieldsOf(form, setting),
  endDate: form.endDate,
  ...repeatOf(form, setting),
})

export function recurringBlastRequest(form: BlastForm, setting: Setting) {
  const { sendFromAssociatedOfficeFirst, fromOfficeId, ...blast } = recurringOf(form, setting)
  return {
    ...blast,
    sendFromAssociatedOffice: sendFromAssociatedOfficeFirst,
    fromOfficeId: form.officeOption === 'associated' ? undefined : fromOfficeId,
    officeId: fromOfficeId,
    clientId: clientOf(setting),
    recurringBlastId: editedBlastOf(setting)?.id,
  }
}

// Drip campaigns

function dripOf(form: BlastForm, setting: Setting) {
  const { sendFromAssociatedOfficeFirst, fromOfficeId } = senderOf(form, setting)
  return {
    campaignId: BLAST_FAMILIES.drip.campaignId,
    type: 'DripCampaign',
    campaignDetails: {
      customerTagId: form.tagIds.join(),
      description: form.description.trim(),
      eventDate: form.usesEventDate ? form.eventDate : '',
      name: form.name.trim(),
      sendFromAssociatedOffice: sendFromAssociatedOfficeFirst,
      sendFromOffice: form.officeOption === 'associated' ? '' : fromOfficeId || undefined,
      stopOnResponse: String(form.stopOnResponse),
      suppressTagId: form.suppressTagIds.join(),
    },
    ...hoursOf(form),
    messagesDetails: form.steps.map(({ beforeOrAfter, message, reminderNumber, reminderType, mediaIds }) => ({
      beforeOrAfter: beforeOrAfter.toUpperCase(),
      message,
      reminderNumber,
      reminderType,
      mediaFileIds: mediaIds.join(),
    })),
  }
}

const dripPhrases = { allowCreatingDripCampaignWithBlackListedPhrases: '' }

export function dripCampaignRequest(form: BlastForm, setting: Setting) {
  const drip = dripOf(form, setting)
  return {
    ...dripPhrases,
    ...drip,
    campaignDetails: { ...dripPhrases, ...drip.campaignDetails },
    clientId: clientOf(setting),
    id: editedBlastOf(setting)?.id,
  }
}

// Templates

export function templateRequest(
  family: Family,
  form: BlastForm,
  setting: Setting,
): { query: TemplateQuery; body: Body } {
  const edited = setting.forWhat === 'EDIT_TEMPLATE' ? setting.data : undefined
  const bodies = {
    oneTime: () => ({
      ...oneTimeOf(form, setting),
      messageTemplate: form.message.trim(),
      suppressTags: form.suppressTagIds.join(),
    }),
    recurring: () => ({
      ...recurringOf(form, setting),
      allowCreatingRecurringTextBlastWithBlackListedPhrases: 'false',
    }),
    drip: () => ({
      ...dripOf(form, setting),
      ...(edited
        ? { ...dripPhrases, id: edited.id }
        : { customerTagIds: form.tagIds.join(), suppressTagIds: form.suppressTagIds.join() }),
    }),
  }
  return {
    query: {
      campaignId: BLAST_FAMILIES[family].campaignId,
      campaignTemplateId: edited?.id,
      clientId: edited ? edited.clientId : setting.clientId,
    },
    body: { access: form.access, ...bodies[family]() },
  }
}
