import { strings } from '@/app/strings'
import { textOf } from '@/app/values'
import { engagementOf, firstOf, rowsOf, ONE_TO_THREE } from '@/campaigns/wire'
import {
  getBirthdayListPreviews,
  getCampaignPreview,
  getDOVCodePreview,
  getNRCOfferPreview,
  getOnHoldClientReminderPreview,
  getPYClientReminderPreview,
  previewGenericCampaign,
  type CampaignPreviewRecord,
  type CampaignValues,
} from '@/services/campaigns'
import type { Id } from '@/services/records'

/** A message as the customer would get it, with the placeholders filled in */
export type PreviewMessage = {
  label?: string
  text: string
  /** The ids of all files, including deleted ones */
  mediaFileIds: string
  /** The URLs of the files, if the server sends them. Otherwise they are looked up in the media library. */
  urls?: string[]
}

export type PreviewRow = {
  title?: string
  tags?: { tagName: string; colorCode: string }[]
  messages: PreviewMessage[]
}

export type PreviewLayout = {
  load: typeof previewGenericCampaign
  /** Which messages have a checkbox, to select the one for "Send Preview". With "none", that is the message in view. */
  boxes: 'none' | 'written' | 'all'
  officeOf: (page: CampaignPreviewRecord) => Id | null | undefined
  /** `number` is the number of the page, from 1. */
  rowsOf: (page: CampaignPreviewRecord, number: number) => PreviewRow[]
}

const withIds = (label: string | undefined, text: unknown, ids: unknown): PreviewMessage => ({
  label,
  text: textOf(text),
  mediaFileIds: textOf(ids),
})

const withFiles = (label: string, text: unknown, files: unknown): PreviewMessage => ({
  ...withIds(
    label,
    text,
    rowsOf(files).map(({ mediaFileId }) => textOf(mediaFileId)),
  ),
  urls: rowsOf(files)
    .map(({ mediaFileUrl }) => textOf(mediaFileUrl))
    .filter(Boolean),
})

const withCheckboxes = { boxes: 'written', officeOf: ({ officeId }) => officeId } satisfies Partial<PreviewLayout>

const singleMessage = (title: string, text: string, media: string): PreviewLayout => ({
  load: previewGenericCampaign,
  boxes: 'none',
  officeOf: ({ office }) => office?.officeId,
  rowsOf({ messageDetails }) {
    const row = firstOf(messageDetails)
    return [{ messages: [withIds(`${title}:`, row[text], row[media])] }]
  },
})

/** For previews whose pages have a section for each row of the campaign. `number` is the number of the row, from 1. */
const byRows = (toRow: (row: CampaignValues, number: number) => PreviewRow): PreviewLayout => ({
  ...withCheckboxes,
  load: previewGenericCampaign,
  rowsOf: ({ messageDetails }) => rowsOf(messageDetails).map((row, index) => toRow(row, index + 1)),
})

/** For previews that have a page for each entry of the campaign, with three messages */
const byPages = (title: string, toMessage: (page: CampaignValues, n: number) => PreviewMessage): PreviewLayout => ({
  ...withCheckboxes,
  load: getCampaignPreview,
  rowsOf: (page, number) => [{ title: `${title} ${number}:`, messages: ONE_TO_THREE.map((n) => toMessage(page, n)) }],
})

const reminders = (word: string) =>
  byPages(strings.Reminder, (page, n) =>
    withFiles(`${word} ${n}:`, page[`reminder${n}Text`], page[`preview${n}MediaFiles`]),
  )

const taxSeason = (load: PreviewLayout['load'], name: string): PreviewLayout => ({
  ...withCheckboxes,
  load,
  boxes: 'all',
  rowsOf: (page) =>
    ONE_TO_THREE.map((n) => ({
      title: `${strings.Reminder} #${n}`,
      messages: [
        withFiles(`${name} (Early Season):`, page[`reminder${n}ZemText`], page[`preview${n}ZemMediaFiles`]),
        withFiles(`${name} (After Early Season):`, page[`reminder${n}NonZemText`], page[`preview${n}NonZemMediaFiles`]),
      ],
    })),
})

const engagementTypeOf = (row: CampaignValues) => textOf(engagementOf(row).engagementType)

const engagementSeries = (title: string, word: string, prefix: string) =>
  byRows((row) => ({
    title: row.ENGAGEMENT_DETAILS ? `${title}: ${engagementTypeOf(row)}` : undefined,
    messages: ONE_TO_THREE.map((n) =>
      withIds(`${word} #${n}:`, row[`${prefix}_${n}_TEXT`], row[`${prefix}_${n}_MEDIA_FILE_IDS`]),
    ),
  }))

export const DISBURSEMENT_TITLES: Record<string, string | undefined> = {
  ELECTRONIC: 'Electronic Disbursement',
  PAPER_CHECK: 'Paper Check Disbursement',
}

/** How the preview of each campaign is loaded and shown. "Send Preview" sends the same messages. */
export const CAMPAIGN_PREVIEW_TABLE = {
  BG: {
    load: getBirthdayListPreviews,
    boxes: 'none',
    officeOf: ({ officeID }) => officeID,
    rowsOf: (page) => [
      { messages: [withFiles(`${strings.BirthdayGreeting}:`, page.textBody, page.previewMediaFiles)] },
    ],
  },
  AHR: singleMessage(strings.AfterHoursResponder, 'responseText', 'responseMediaFileIds'),
  AAR: singleMessage(strings.AlwaysOnAutoResponse, 'responseText', 'responseMediaFileIds'),
  RA: singleMessage(strings.Message, 'TEXT', 'MEDIA_FILE_IDS'),

  STL: byRows((row) => {
    const tags = rowsOf(row.TAG_DETAILS).map(({ tag, colorCode }) => ({
      tagName: textOf(tag),
      colorCode: textOf(colorCode),
    }))
    return {
      title: tags.length > 0 ? 'Message for Tags::' : undefined,
      tags,
      messages: Object.entries({ WEEK: 'Monday through Friday:', SAT: 'Saturday:', SUN: 'Sunday:' }).map(
        ([days, label]) => withIds(label, row[`SEND_ON_${days}_TEXT`], row[`SEND_ON_${days}_MEDIA_FILE_IDS`]),
      ),
    }
  }),
  APA: byRows((row, number) => ({
    title: row.serviceId ? `${strings.AppointmentPrepAutoResponse} for Service #${number}:` : undefined,
    messages: [withIds(undefined, row.responseText, row.responseMediaFileIds)],
  })),
  AC: byRows((row, number) => ({
    title: `Confirmation ${number}:`,
    messages: [
      withIds('Created Text:', row.createdText, row.createdMediaFileIds),
      withIds('Updated Text:', row.updatedText, row.updatedMediaFileIds),
      withIds('Cancelled Text:', row.cancelledText, row.cancelledMediaFileIds),
    ],
  })),
  AP: byRows((row, number) => ({
    title: `Message for: ${number}:`,
    messages: ONE_TO_THREE.map((n) =>
      withIds(`${strings.Reminder} ${n}:`, row[`reminder${n}Text`], row[`reminder${n}MediaFileIds`]),
    ),
  })),
  RD: byRows((row, number) => {
    const byPlace = number === 1 ? DISBURSEMENT_TITLES.ELECTRONIC : DISBURSEMENT_TITLES.PAPER_CHECK
    const title = row.DISBURSEMENT_MODE ? DISBURSEMENT_TITLES[textOf(row.DISBURSEMENT_MODE)] : byPlace
    return { messages: [withIds(title && `${title}:`, row.TEXT, row.MEDIA_FILE_IDS)] }
  }),
  EC: byRows((row) => ({
    messages: [
      withIds(`Confirmation for: ${engagementTypeOf(row)}`, row.ENGAGEMENT_TEXT, row.ENGAGEMENT_MEDIA_FILE_IDS),
    ],
  })),
  EF: engagementSeries('Followup for', 'Followup', 'FOLLOWUP'),
  ER: engagementSeries('Reminder For', strings.Reminder, 'REMINDER'),

  AR: reminders(strings.Reminder),
  MA: reminders(strings.Alert),
  CAF: byPages(strings.FollowUp, (page, n) =>
    withFiles(`${strings.FollowUp} ${n}:`, page[`followUp${n}Text`], page[`previewFollowUp${n}MediaFileIds`]),
  ),

  PY: taxSeason(getPYClientReminderPreview, 'PY Reminder'),
  RR: taxSeason(getDOVCodePreview, strings.ReferralRequest),
  OH: taxSeason(getOnHoldClientReminderPreview, strings.OnHoldText),
  NRC: taxSeason(getNRCOfferPreview, strings.NRCOfferText),
} satisfies Record<string, PreviewLayout>

export type CampaignPreviewCode = keyof typeof CAMPAIGN_PREVIEW_TABLE

/** The position of a message in a preview, as indices from 0 */
export type MessagePosition = { page: number; row: number; slot: number }

/** The part of a "Send Preview" request that depends on the selected message */
export function messageOf(layout: PreviewLayout, pages: CampaignPreviewRecord[], { page, row, slot }: MessagePosition) {
  const record = pages[page] ?? {}
  const message = layout.rowsOf(record, page + 1)[row]?.messages[slot]
  return {
    officeId: layout.officeOf(record) ?? '',
    messageBody: message?.text ?? '',
    mediaFileIds: message?.mediaFileIds ?? '',
  }
}
