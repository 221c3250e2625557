import { type BlastPreview, type CampaignMetrics, type TextBlastRecord, unconfirmedBlastWarning } from './blastRecords'
import { HttpError, OutcomeUnknown, type Body, type Fields } from './http'
import type { Id, Sparse } from './records'
import {
  dataRecord,
  get,
  ofClients,
  post,
  type Reply,
  type ServiceResult,
  showsReplyMessage,
  unconfirmedWarning,
} from './send'

export const getAllBlastList = () =>
  post('getTextBlastList', ofClients(), {
    tokenIn: 'body',
    data: (reply: Sparse<{ textBlastList: TextBlastRecord[] }>) => reply.textBlastList ?? [],
  })

/** The server expects a text blast both in the query and in the body. */
const inQueryAndBody = (request: Fields) => ({ body: request, tokenIn: 'both' }) as const

/** The server refuses this call if the blast has more recipients than the account may text in a day. */
export const dailyTextBlastLimit = (body: Body) =>
  post('dailyTextBlastLimit', {}, { body: { ...body, ...ofClients() } })

export const previewTextBlast = (request: Fields) =>
  post<BlastPreview>('previewTextBlast', request, inQueryAndBody(request))

export const createTextBlast = (request: Fields) =>
  post('createTextBlast', request, {
    ...inQueryAndBody(request),
    ...showsReplyMessage,
    onceOnly: unconfirmedBlastWarning('text blast', 'created'),
  })

/** Updating a draft, or a blast that is due now, sends it to all recipients. */
export const updateTextBlast = (request: Fields) =>
  post('updateTextBlast', request, {
    ...inQueryAndBody(request),
    ...showsReplyMessage,
    onceOnly: unconfirmedBlastWarning('text blast', 'updated'),
  })

type BlastId = { textBlastId: Id; clientId?: Id }

export const deleteTextBlast = (fields: BlastId) => post('deleteTextBlast', fields, showsReplyMessage)

export const stopTextBlast = (fields: BlastId) => post('stopRunningTextBlast', fields, showsReplyMessage)

export const createDraftTextBlast = (request: Fields) => saveDraft('createDraftTextBlast', request)

export const updateDraftTextBlast = (request: Fields) => saveDraft('updateDraftTextBlast', request)

const unconfirmedDraft = unconfirmedWarning('draft', 'the list')

/** Saves a draft. The outcome is in `textBlastResponse`; the status of the reply around it doesn't count. */
async function saveDraft(
  endpoint: 'createDraftTextBlast' | 'updateDraftTextBlast',
  request: Fields,
): Promise<ServiceResult> {
  const options = {
    ...inQueryAndBody(request),
    ...showsReplyMessage,
    succeeded: () => true,
    onceOnly: unconfirmedDraft,
  }
  const result = await post<Sparse<{ textBlastResponse: Reply }>>(endpoint, request, options)
  if (!result.status) return result
  const { data } = result
  const outcome = data.textBlastResponse
  if (!outcome) throw new OutcomeUnknown(unconfirmedDraft, new HttpError(200, data))
  if (outcome.status === 'success') return result
  const expire = outcome.sessionExpired === 'true'
  const { message } = endpoint === 'updateDraftTextBlast' && !expire ? outcome : data
  return { status: false, data, message: message ?? '', expire }
}

type PerformanceMetricsRequest = { campaignId: Id; myCampaignId: Id; officeId?: '0'; clientId?: Id }

export const getCampaignPerformanceMetrics = (fields: PerformanceMetricsRequest) =>
  get('getCampaignPerformanceMetrics', fields, {
    data: dataRecord<CampaignMetrics>,
  })
