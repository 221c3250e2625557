import type { ComponentType } from 'react'
import { strings } from '@/app/strings'
import { showProblem } from '@/app/toast'
import { textOf } from '@/app/values'
import type { Check } from '@/frames/form'
import {
  activateDeactivateGenericCampaign,
  getCampaignInfo,
  getGenericCampaignInfo,
  resetCampaignToDefault,
  saveGenericCampaign,
  type CampaignInfo,
  type CampaignQuery,
  type CampaignSaveBody,
  type CampaignValues,
} from '@/services/campaigns'
import { activateDeactivateCampaign } from '@/services/dripCampaigns'
import type { ServiceResult } from '@/services/send'
import { asSaved, EMPTY_FORM, ONLY_SLOT, slotAt, withSlot, type CampaignForm } from './form'
import type { CampaignPreviewCode } from './preview/pages'

/** How one kind of campaign differs from the others. All kinds are listed in `CAMPAIGN_TYPE_TABLE`. */
export type CampaignKind = {
  /** The exact name in the server's list of campaigns */
  name: string
  code: CampaignPreviewCode

  read: (query: CampaignQuery) => Promise<ServiceResult<CampaignInfo>>
  switchStatus: (query: CampaignQuery, to: 'activate' | 'deactivate') => Promise<ServiceResult>
  save: (body: CampaignSaveBody) => Promise<ServiceResult>
  reset: (query: CampaignQuery) => Promise<ServiceResult<CampaignInfo>>
  /** Where the record comes from after a reset. Some campaigns need a refetch, because their reply isn't reliable. */
  afterReset: 'useReply' | 'refetch'
  /** Whether a save sends the campaign's id as a string, or unchanged from the campaign list */
  savesIdAs: 'text' | 'listed'
  /** Whether a support user with several clients must first pick one */
  picksClient: boolean
  /** Whether "Load Default" and "Reset" replace the chosen files, or keep them */
  filesAfterDefault: 'replaced' | 'kept'

  toForm: (record: CampaignInfo) => Partial<CampaignForm>
  toBody: (form: CampaignForm) => CampaignValues
  /** Values of the record that no field shows, but that a save must send too */
  hiddenValues?: (record: CampaignInfo) => CampaignValues
  /**
   * What "Publish as Default" sends as `campaignDetails`. Default: the result of `toBody`. "flat" sends the same body
   * as a save, without `campaignDetails`.
   */
  toDefault?: 'flat' | ((form: CampaignForm) => unknown)

  /** A save stops at the first check that fails. "Publish as Default" runs no checks. */
  checks: Check<CampaignForm>[]
  /** Shows the message of a failed check, as a toast or in a dialog */
  showProblem: (problem: string) => void

  statusTitle: string
  /** The form, between the status switch and the buttons */
  Fields: ComponentType
}

/** The values that most campaigns share. They use the endpoints for "generic" campaigns. */
const genericDefaults = {
  read: getGenericCampaignInfo,
  switchStatus: (query, campaignStatus) => activateDeactivateGenericCampaign({ ...query, campaignStatus }),
  save: saveGenericCampaign,
  reset: resetCampaignToDefault,
  afterReset: 'useReply',
  savesIdAs: 'text',
  picksClient: true,
  filesAfterDefault: 'replaced',
  checks: [],
  showProblem,
  statusTitle: strings.CampaignStatus,
} satisfies Partial<CampaignKind>

/** Defines a campaign by what differs from `genericDefaults`. */
export const campaignEditor = (
  row: Omit<CampaignKind, keyof typeof genericDefaults> & Partial<CampaignKind>,
): CampaignKind => ({
  ...genericDefaults,
  ...row,
})

/** For campaigns that aren't "generic": the server has other endpoints to load them and to switch them on or off. */
export const nonGenericCalls = {
  read: getCampaignInfo,
  switchStatus: (query, status) => activateDeactivateCampaign({ ...query, status }),
} satisfies Partial<CampaignKind>

export const formOf = (kind: CampaignKind, record: CampaignInfo) => asSaved({ ...EMPTY_FORM, ...kind.toForm(record) })

/** The form after "Load Default" or "Reset" */
export function formOfDefault(kind: CampaignKind, record: CampaignInfo, before: CampaignForm) {
  const form = formOf(kind, record)
  const { media } = slotAt(before, ONLY_SLOT)
  return kind.filesAfterDefault === 'kept' ? withSlot(form, ONLY_SLOT, { media }) : form
}

/** Combines a loaded default with the identity and status of the open campaign: only the content is replaced. */
export const withDefault = (
  { status, id, campaignId, clientId }: CampaignInfo,
  defaults: CampaignInfo,
): CampaignInfo => ({
  ...defaults,
  status,
  id,
  campaignId,
  clientId,
})

export const withIdAsText = (query: CampaignQuery): CampaignQuery => ({
  ...query,
  campaignId: String(query.campaignId),
})

/**
 * Whether a save of either form sends the same content. The server may return numbers as texts, and null for an empty
 * text.
 */
export function savesSame(kind: CampaignKind, one: CampaignForm, other: CampaignForm) {
  const sent = (form: CampaignForm) =>
    JSON.stringify(kind.toBody(form), (_name, value) => (value instanceof Object ? value : textOf(value)))
  return sent(one) === sent(other)
}

type Edited = { query: CampaignQuery; record: CampaignInfo; form: CampaignForm }

export const saveBodyOf = (kind: CampaignKind, { query, record, form }: Edited): CampaignSaveBody => ({
  ...(kind.savesIdAs === 'text' ? withIdAsText(query) : query),
  ...kind.hiddenValues?.(record),
  ...kind.toBody(form),
})

export function publishBodyOf(kind: CampaignKind, edited: Edited): CampaignSaveBody {
  const { toDefault = kind.toBody } = kind
  if (toDefault === 'flat') return saveBodyOf(kind, edited)
  return { ...withIdAsText(edited.query), campaignDetails: toDefault(edited.form) }
}
