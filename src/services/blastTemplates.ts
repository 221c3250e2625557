import type { CampaignTemplate } from './blastRecords'
import type { Body } from './http'
import type { Id } from './records'
import { dataList, get, ofClients, post, showsReplyMessage, unconfirmedWarning } from './send'

export const getAllTamplateList = (campaignId: string) =>
  get('getMyCampaignTemplates', { campaignId, ...ofClients() }, { data: dataList<CampaignTemplate> })

export type TemplateQuery = { campaignId: string; campaignTemplateId?: Id; clientId?: Id }

/** The server expects the token in the body too for a drip campaign's template. */
const tokenIn = (body: Body) => ('campaignDetails' in body ? 'both' : 'query')

export const createNewCampaignTemplate = (query: TemplateQuery, body: Body) =>
  post('createMyCampaignTemplate', query, {
    body,
    tokenIn: tokenIn(body),
    ...showsReplyMessage,
    onceOnly: unconfirmedWarning('template', 'the list of templates'),
  })

export const updateCampaignTemplate = (query: TemplateQuery, body: Body) =>
  post('updateMyCampaignTemplate', query, { body, tokenIn: tokenIn(body) })

export const deleteCampaignTemplate = (fields: { myCampaignTemplateId: Id; clientId?: Id }) =>
  post('deleteMyCampaignTemplate', fields)
