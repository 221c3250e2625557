import type { ComponentType } from 'react'
import { strings } from '@/app/strings'
import { showProblem } from '@/app/toast'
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
import { EMPTY_FORM, ONLY_SLOT, slotAt, withSlot, type CampaignForm } from './form'
import type { CampaignPreviewCode } from './preview/pages'

/** What tells one campaign from the next: a row of `CAMPAIGN_TYPE_TABLE`. */
export type CampaignKind = {
  /** Exactly as the server's list has it */
  name: string
  code: CampaignPreviewCode

  read: (query: CampaignQuery) => Promise<ServiceResult<CampaignInfo>>
  turn: (query: CampaignQuery, to: 'activate' | 'deactivate') => Promise<ServiceResult>
  save: (body: CampaignSaveBody) => Promise<ServiceResult>
  reset: (query: CampaignQuery) => Promise<ServiceResult<CampaignInfo>>
  /** Not every reset answers with a record that can be relied on. */
  afterReset: 'takesReply' | 'readsAgain'
  /** A save names the campaign by a text, or by its id as the list has it. */
  savesIdAs: 'text' | 'listed'
  /** A support user with several clients first picks one. */
  picksClient: boolean
  /** A campaign of which the server has no record yet can be edited all the same. */
  needsRecord: boolean
  /** Load Default and Reset bring the default's files, or leave the chosen ones. */
  filesAfterDefault: 'theirs' | 'kept'

  toForm: (record: CampaignInfo) => Partial<CampaignForm>
  toBody: (form: CampaignForm) => CampaignValues
  /** What a save hands back of the record, although no field shows it */
  handsBack?: (record: CampaignInfo) => CampaignValues
  /** A published default's `campaignDetails`; `toBody` unless told. A flat one is the body of a save. */
  toDefault?: 'flat' | ((form: CampaignForm) => unknown)

  /** The first that fails stops a save. A default is published unchecked. */
  checks: Check<CampaignForm>[]
  /** By a toast, or by a question that waits for "Ok" */
  tell: (problem: string) => void

  statusTitle: string
  /** All between the switch and the buttons */
  Fields: ComponentType
}

const usually = {
  read: getGenericCampaignInfo,
  turn: (query, campaignStatus) => activateDeactivateGenericCampaign({ ...query, campaignStatus }),
  save: saveGenericCampaign,
  reset: resetCampaignToDefault,
  afterReset: 'takesReply',
  savesIdAs: 'text',
  picksClient: true,
  needsRecord: true,
  filesAfterDefault: 'theirs',
  checks: [],
  tell: showProblem,
  statusTitle: strings.CampaignStatus,
} satisfies Partial<CampaignKind>

/** A generic campaign, but for what its row says. */
export const campaignEditor = (
  row: Omit<CampaignKind, keyof typeof usually> & Partial<CampaignKind>,
): CampaignKind => ({
  ...usually,
  ...row,
})

/** How the typed campaigns are read and switched. */
export const typedCalls = {
  read: getCampaignInfo,
  turn: (query, status) => activateDeactivateCampaign({ ...query, status }),
} satisfies Partial<CampaignKind>

export const formOf = (kind: CampaignKind, record: CampaignInfo): CampaignForm => ({
  ...EMPTY_FORM,
  ...kind.toForm(record),
})

/** The form after Load Default or Reset. */
export function formOfDefault(kind: CampaignKind, record: CampaignInfo, before: CampaignForm) {
  const form = formOf(kind, record)
  const { media } = slotAt(before, ONLY_SLOT)
  return kind.filesAfterDefault === 'kept' ? withSlot(form, ONLY_SLOT, { media }) : form
}

/** A default lends its content. Which campaign this is, whose, and whether it runs stay as they are. */
export const withDefault = (
  { status, id, campaignId, clientId }: CampaignInfo,
  theirs: CampaignInfo,
): CampaignInfo => ({
  ...theirs,
  status,
  id,
  campaignId,
  clientId,
})

export const withIdAsText = (query: CampaignQuery): CampaignQuery => ({
  ...query,
  campaignId: String(query.campaignId),
})

type Edited = { query: CampaignQuery; record: CampaignInfo; form: CampaignForm }

export const saveBodyOf = (kind: CampaignKind, { query, record, form }: Edited): CampaignSaveBody => ({
  ...(kind.savesIdAs === 'text' ? withIdAsText(query) : query),
  ...kind.handsBack?.(record),
  ...kind.toBody(form),
})

export function publishBodyOf(kind: CampaignKind, edited: Edited): CampaignSaveBody {
  const { toDefault = kind.toBody } = kind
  if (toDefault === 'flat') return saveBodyOf(kind, edited)
  return { ...withIdAsText(edited.query), campaignDetails: toDefault(edited.form) }
}
