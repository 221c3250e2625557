import type { CustomerTag, Flag, Id, Sparse } from './records'

/**
 * The warning to show when the reply to a save was lost. Saving a blast again, even as an update, may text everybody
 * again.
 */
export const unconfirmedBlastWarning = (noun: string, done: 'created' | 'updated') =>
  `The server didn’t confirm this ${noun}, but may have ${done} it. Check the list before you try again, so that nobody gets it twice.`

/**
 * The server's records of text blasts, recurring blasts and drip campaigns. Lists of ids are strings, joined by commas.
 */

type Owned = Sparse<{
  campaignId: Id
  clientId: Id
  clientName: string
  tagDetails: CustomerTag[]
  suppressTagDetails: CustomerTag[]
  sendOn: string
  startTime: string
  endTime: string
}>

/** The fields that one-time and recurring blasts share */
export type MessageBlastRecord = Owned &
  Sparse<{
    status: string
    messageTemplate: string
    mediaFieldIds: string
    startDate: string
    timeZone: string
    resumeStartTime: string
    resumeEndTime: string
    suppressBlastIds: string
    sendFromOneOffice: Flag
    officeId: Id
  }>

export type TextBlastRecord = { blastId: Id } & MessageBlastRecord &
  Sparse<{
    textBlastName: string
    endDateTime: string
    now: Flag
    suppressContactLists: string
    sendFromAssociatedOfficeFirst: Flag
  }>

export type RecurringBlastRecord = { recurringBlastId: Id } & MessageBlastRecord &
  Sparse<{
    recurringTextBlastName: string
    endDate: string
    recurringNumber: Id
    recurringInterval: string
    recurringWeekOfMonth: Id
    recurringDayOfWeek: Id
    customerContactList: Sparse<{ id: Id; name: string; shortName: string }>
    suppressLists: string
    sendFromAssociatedOffice: Flag
  }>

export type DripCampaignDetails = Sparse<{
  name: string
  description: string
  eventDate: string
  stopOnResponse: Flag
  sendFromAssociatedOffice: Flag
  sendFromOffice: Id
  customerTagId: string
  suppressTagId: string
}>

export type DripMessageStep = Sparse<{
  beforeOrAfter: string
  message: string
  reminderNumber: Id
  reminderType: string
  mediaFileIds: string
}>

export type DripCampaignRecord = { dripCampaignId: Id } & Owned &
  Sparse<{ status: Flag; campaignDetails: DripCampaignDetails; messagesDetails: DripMessageStep[] }>

export type CampaignTemplate = { id: Id } & Sparse<{
  clientId: Id
  access: string
  published: number
  publishedOn: string | number
  tagDetails: CustomerTag[]
  campaignTemplateDetails: Sparse<{
    TEXT_BLAST_NAME: string
    RECURRING_TEXT_BLAST_NAME: string
    MESSAGE_TEMPLATE: string
    MEDIA_FILE_IDS: string
    NOW: Flag
    SEND_ON: string
    TIME_ZONE: string
    START_TIME: string
    END_TIME: string
    RESUME_START_TIME: string
    RESUME_END_TIME: string
    SUPPRESS_TAGS: string
    SUPPRESS_LISTS: string
    SUPPRESS_BLAST_IDS: string
    SEND_FROM_ONE_OFFICE: Flag
    SEND_FROM_ASSOCIATED_OFFICE_FIRST: Flag
    FROM_OFFICE_ID: Id
    RECURRING_NUMBER: Id
    RECURRING_INTERVAL: string
    RECURRING_WEEK_OF_MONTH: Id
    RECURRING_DAY_OF_WEEK: Id
    DRIP_CAMPAIGN_DETAILS: DripCampaignDetails
    MESSAGES_DETAILS: DripMessageStep[]
  }>
}>

type Totals = Sparse<{ totalContactCount: number; uniqueContactsCount: number }>
type Payment = Sparse<{ amount: number | string }>

/** The messages of a one-time or recurring blast as its recipients would get them */
export type BlastPreview = Totals &
  Sparse<{
    textBlastPreviewList: Sparse<{ customerName: string; office: Sparse<{ name: string }>; message: string }>[]
    textBlast: Sparse<{
      now: Flag
      startDate: string
      startTime: string
      endDate: string
      endTime: string
      timeZone: string
      tagDetails: CustomerTag[]
      suppressTags: string
      mediaFieldIds: string
      officeId: Id
      payment: Payment
      usedCredit: number
    }>
  }>

export type DripPreview = Totals &
  Sparse<{
    campaignPreviews: Sparse<{
      customerName: string
      managerFirstName: string
      managerLastName: string
      messagesDetails: Sparse<{ message: string; mediaFileUrl: Sparse<{ mediaFileUrl: string }>[] }>[]
    }>[]
    customerTagDetails: CustomerTag[]
    suppressTagDetails: CustomerTag[]
    usedCredit: number
    estimatedCost: number | string
    textBlast: Sparse<{ payment: Payment }>
  }>

/** The rates are percentages. */
export type CampaignMetrics = Sparse<{
  messageSent: number
  messageReceive: number
  responseRate: number
  optOutRate: number
}>
