import { blastMayBeDone, type BlastPreview, type CampaignMetrics, type TextBlastRecord } from './blastRecords'
import { HttpError, OutcomeUnknown, type Body, type Fields } from './http'
import type { Id, Sparse } from './records'
import { dataRecord, get, mayBeDone, ofClients, post, type Reply, type ServiceResult, showsReplyMessage } from './send'

export const getAllBlastList = () =>
  post('getTextBlastList', ofClients(), {
    tokenIn: 'body',
    data: (reply: Sparse<{ textBlastList: TextBlastRecord[] }>) => reply.textBlastList ?? [],
  })

/** A one-time blast travels twice: in the query and as the body. */
const twice = (request: Fields) => ({ body: request, tokenIn: 'both' }) as const

/** Refused when these recipients are more than the account may text in a day. */
export const dailyTextBlastLimit = (body: Body) =>
  post('dailyTextBlastLimit', {}, { body: { ...body, ...ofClients() } })

export const previewTextBlast = (request: Fields) => post<BlastPreview>('previewTextBlast', request, twice(request))

export const createTextBlast = (request: Fields) =>
  post('createTextBlast', request, {
    ...twice(request),
    ...showsReplyMessage,
    onceOnly: blastMayBeDone('text blast', 'created'),
  })

/** An update sends a draft, or a blast that is due now, to everybody. */
export const updateTextBlast = (request: Fields) =>
  post('updateTextBlast', request, {
    ...twice(request),
    ...showsReplyMessage,
    onceOnly: blastMayBeDone('text blast', 'updated'),
  })

type BlastId = { textBlastId: Id; clientId?: Id }

export const deleteTextBlast = (fields: BlastId) => post('deleteTextBlast', fields, showsReplyMessage)

export const stopTextBlast = (fields: BlastId) => post('stopRunningTextBlast', fields, showsReplyMessage)

export const createDraftTextBlast = (request: Fields) => saveDraft('createDraftTextBlast', request)

export const updateDraftTextBlast = (request: Fields) => saveDraft('updateDraftTextBlast', request)

const draftMayBeDone = mayBeDone('draft', 'the list')

/** How it went stands in `textBlastResponse`, whatever the reply around it says. */
async function saveDraft(
  endpoint: 'createDraftTextBlast' | 'updateDraftTextBlast',
  request: Fields,
): Promise<ServiceResult> {
  const options = { ...twice(request), ...showsReplyMessage, succeeded: () => true, onceOnly: draftMayBeDone }
  const result = await post<Sparse<{ textBlastResponse: Reply }>>(endpoint, request, options)
  if (!result.status) return result
  const { data } = result
  const outcome = data.textBlastResponse
  if (!outcome) throw new OutcomeUnknown(draftMayBeDone, new HttpError(200, data))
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
