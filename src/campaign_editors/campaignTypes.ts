import { strings } from '@/app/strings'
import { isSameWord } from '@/app/values'
import type { CampaignListItem } from '@/services/campaigns'
import { AppointmentConfirmationEditor, AppointmentPrepAutoResponseEditor } from './appointmentMessages'
import {
  AppointmentPreparednessEditor,
  AppointmentReminderEditor,
  CompletedApptFollowupEditor,
  MissedApptAlertEditor,
} from './appointmentSeries'
import { EngagementCampaignReminderEditor, EngagementConfirmationEditor, EngagementFollowUpEditor } from './engagements'
import { RefundDisbursementEditor } from './refundDisbursement'
import {
  AfterHoursResponderEditor,
  AlwaysOnAutoResponseEditor,
  BirthdayGreetingEditor,
  ReturnAcceptanceEditor,
} from './singleMessages'
import { SpeedToLeadEditor } from './speedToLead'
import {
  NonReturningClientsEditor,
  OnHoldClientsEditor,
  PYClientInviteEditor,
  ReferralRequestEditor,
} from './taxSeason'

/** The campaigns that can be edited. To add one, add its editor here and its preview to `CAMPAIGN_PREVIEW_TABLE`. */
export const CAMPAIGN_TYPE_TABLE = [
  BirthdayGreetingEditor,
  AfterHoursResponderEditor,
  SpeedToLeadEditor,
  AppointmentPrepAutoResponseEditor,
  AppointmentConfirmationEditor,
  AppointmentPreparednessEditor,
  AppointmentReminderEditor,
  MissedApptAlertEditor,
  CompletedApptFollowupEditor,
  PYClientInviteEditor,
  ReferralRequestEditor,
  OnHoldClientsEditor,
  NonReturningClientsEditor,
  ReturnAcceptanceEditor,
  RefundDisbursementEditor,
  EngagementConfirmationEditor,
  EngagementFollowUpEditor,
  EngagementCampaignReminderEditor,
  AlwaysOnAutoResponseEditor,
]

const LISTED_NAMES = [
  ...CAMPAIGN_TYPE_TABLE.map(({ name }) => name),
  strings.TourConfirmation,
  strings.TourFollowUp,
  strings.TourReminder,
]

/**
 * Whether the tab lists a campaign. One without an id can't be opened. The letter case of the name doesn't matter here,
 * but it does in `kindOf`.
 */
export const isListed = ({ campaignId, campaignName }: CampaignListItem) =>
  Boolean(campaignId) && LISTED_NAMES.some((name) => isSameWord(campaignName, name))

export const kindOf = ({ campaignName }: CampaignListItem) =>
  CAMPAIGN_TYPE_TABLE.find(({ name }) => name === campaignName)
