import { readDay, readTime } from '@/app/timeOfDay'
import { isOn, splitIds, textOf } from '@/app/values'
import type {
  CampaignTemplate,
  DripCampaignRecord,
  DripMessageStep,
  RecurringBlastRecord,
  TextBlastRecord,
} from '@/services/blastRecords'
import type { Flag, Id } from '@/services/records'
import { BLAST_FAMILIES, type Family } from './families'

/** Converts the server's records to one type, `Blast`. Each family, and each template, has its own field names. */

type AnyRecord = Partial<Omit<TextBlastRecord & RecurringBlastRecord, 'status'> & DripCampaignRecord>

export type Blast = ReturnType<typeof readRecord> & {
  from: 'BLAST' | 'TEMPLATE'
  /** Unique among the blasts and templates of all families */
  key: string
  id: Id
} & Pick<CampaignTemplate, 'access' | 'published' | 'publishedOn'>

export type OfficeOption = 'specific' | 'associated' | 'associatedThenSpecific'

export function readBlast(family: Family, record: AnyRecord): Blast {
  const id = record[BLAST_FAMILIES[family].idField] ?? ''
  return { ...readRecord(family, record), from: 'BLAST', key: `${family}:${id}`, id }
}

export function readTemplate(family: Family, template: CampaignTemplate): Blast {
  const { id, access, published, publishedOn, campaignTemplateDetails: details } = template
  const view = readRecord(family, asRecord(template), details?.SUPPRESS_TAGS)
  return { ...view, from: 'TEMPLATE', key: `${family}:template:${id}`, id, access, published, publishedOn }
}

/** Whether a drip campaign is active. The server sends its status as a boolean, a number or a text. */
const isActive = (status?: Flag | null) => Boolean(status) && !/^(0|false|inactive)$/i.test(String(status))

function readRecord(family: Family, record: AnyRecord, suppressTagIds?: string | null) {
  const drip = record.campaignDetails
  const tags = record.tagDetails ?? []
  const suppressTags = record.suppressTagDetails ?? []
  const list = record.customerContactList
  return {
    family,
    campaignId: record.campaignId ?? '',
    clientId: record.clientId || undefined,
    clientName: record.clientName ?? '',
    name: record.textBlastName ?? record.recurringTextBlastName ?? drip?.name ?? '',
    status: textOf(record.status),
    isActive: isActive(record.status),
    message: record.messageTemplate ?? '',
    mediaIds: splitIds(record.mediaFieldIds),

    tags,
    /** Empty for templates, which only have `suppressTagIds` */
    suppressTags,
    suppressTagIds: [
      ...new Set([...suppressTags.map(({ id }) => String(id)), ...splitIds(suppressTagIds ?? drip?.suppressTagId)]),
    ],
    lists: list?.shortName ? [{ id: list.shortName, title: list.name || list.shortName }] : [],
    suppressLists: splitIds(record.suppressContactLists ?? record.suppressLists),
    suppressBlastIds: splitIds(record.suppressBlastIds),

    isNow: isOn(record.now),
    /** Whether the start time can be shown. For a one-time blast, it can once the server has calculated the end. */
    isTimed: Boolean(family === 'oneTime' ? record.endDateTime : record.startDate),
    startDate: readDay(record.startDate),
    endDate: readDay(record.endDate),
    window: { from: readTime(record.startTime), to: readTime(record.endTime) },
    resumeWindow: { from: readTime(record.resumeStartTime), to: readTime(record.resumeEndTime) },
    timeZone: record.timeZone ?? '',
    days: splitIds(record.sendOn),
    ...readOffice(family, record),

    repeat: {
      number: textOf(record.recurringNumber),
      interval: record.recurringInterval ?? '',
      weekOfMonth: textOf(record.recurringWeekOfMonth),
      dayOfWeek: textOf(record.recurringDayOfWeek),
    },

    description: drip?.description ?? '',
    eventDate: drip?.eventDate ?? '',
    stopOnResponse: isOn(drip?.stopOnResponse),
    steps: (record.messagesDetails ?? []).map(readStep),
  }
}

const readStep = (step: DripMessageStep) => ({
  message: step.message ?? '',
  mediaIds: splitIds(step.mediaFileIds),
  reminderNumber: textOf(step.reminderNumber),
  reminderType: step.reminderType ?? '',
  beforeOrAfter: step.beforeOrAfter ?? '',
})

function readOffice(family: Family, record: AnyRecord): { officeOption: OfficeOption; officeId: string } {
  const drip = record.campaignDetails
  const officeId = textOf((record.officeId ?? drip?.sendFromOffice) || '')
  const associated = textOf(
    record.sendFromAssociatedOfficeFirst ?? record.sendFromAssociatedOffice ?? drip?.sendFromAssociatedOffice,
  )
  const fromOne = family === 'drip' ? associated === 'false' : isOn(record.sendFromOneOffice)
  if (officeId && fromOne && associated === 'false') return { officeOption: 'specific', officeId }
  if (officeId && !fromOne && associated === 'true') return { officeOption: 'associatedThenSpecific', officeId }
  return { officeOption: 'associated', officeId }
}

function asRecord({ clientId, tagDetails, campaignTemplateDetails }: CampaignTemplate): AnyRecord {
  const details = campaignTemplateDetails ?? {}
  return {
    clientId,
    tagDetails,
    textBlastName: details.TEXT_BLAST_NAME,
    recurringTextBlastName: details.RECURRING_TEXT_BLAST_NAME,
    messageTemplate: details.MESSAGE_TEMPLATE,
    mediaFieldIds: details.MEDIA_FILE_IDS,
    suppressLists: details.SUPPRESS_LISTS,
    suppressBlastIds: details.SUPPRESS_BLAST_IDS,
    now: details.NOW,
    startTime: details.START_TIME,
    endTime: details.END_TIME,
    resumeStartTime: details.RESUME_START_TIME,
    resumeEndTime: details.RESUME_END_TIME,
    timeZone: details.TIME_ZONE,
    sendOn: details.SEND_ON,
    sendFromOneOffice: details.SEND_FROM_ONE_OFFICE,
    sendFromAssociatedOfficeFirst: details.SEND_FROM_ASSOCIATED_OFFICE_FIRST,
    officeId: details.FROM_OFFICE_ID,
    recurringNumber: details.RECURRING_NUMBER,
    recurringInterval: details.RECURRING_INTERVAL,
    recurringWeekOfMonth: details.RECURRING_WEEK_OF_MONTH,
    recurringDayOfWeek: details.RECURRING_DAY_OF_WEEK,
    campaignDetails: details.DRIP_CAMPAIGN_DETAILS,
    messagesDetails: details.MESSAGES_DETAILS,
  }
}
