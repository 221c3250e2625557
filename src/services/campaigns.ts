import { unconfirmedSwitch } from './dripCampaigns'
import type { Endpoint } from './endpoints'
import type { Fields } from './http'
import type { Flag, Id, Sparse } from './records'
import { dataList, dataRecord, get, ofClients, post, recordToEdit } from './send'

export type CampaignListItem = { campaignId: Id } & Sparse<{ campaignName: string; status: Flag }>

/** A row or a part of a campaign's record. The field names differ from campaign to campaign. */
export type CampaignValues = Record<string, unknown>

/** A campaign's settings and messages, as the server sends them. */
export type CampaignInfo = CampaignValues & Sparse<{ campaignId: Id; status: Flag }>

/** `clientId` is the client that a support user has picked in the editor. */
export type CampaignQuery = { campaignId: Id; clientId?: Id }

export type CampaignSaveBody = CampaignQuery & CampaignValues

export type CampaignClientStatus = { clientId: Id } & Sparse<{ clientName: string; status: Flag }>

export type CampaignServiceOption = { id: Id; title: string }

export type EngagementType = { id: Id } & Sparse<{
  engagementType: string
  engagementPlaceholders: Record<string, string | null>
}>

/** The message that one customer would get, with its placeholders filled in. */
export type CampaignPreviewRecord = CampaignValues &
  Sparse<{ customerName: string; officeId: Id; officeID: Id; office: Sparse<{ officeId: Id; name: string }> }>

/** The reply is the list itself, without a status. An empty list counts as a failure. */
export const getAllCampaign = () =>
  get<CampaignListItem[]>(
    'getCamapignLefNavigation',
    {},
    { succeeded: (reply) => Array.isArray(reply) && reply.length > 0 },
  )

export const getCampaignDetailsForSelectedClients = (campaignId: Id) =>
  get('getCampaignDetailsForSelectedClients', { campaignId, ...ofClients() }, { data: dataList<CampaignClientStatus> })

// Reading and saving. Some campaigns have endpoints of their own; "generic" ones share theirs.

export const getCampaignInfo = (query: CampaignQuery) =>
  get('getCampaignInfo', query, {
    keepsNestedNulls: true,
    data: (reply: Sparse<{ campaignInfoList: CampaignInfo[] }>): CampaignInfo => reply.campaignInfoList?.[0] ?? {},
  })

export const getGenericCampaignInfo = (query: CampaignQuery) =>
  get('getGenericCampaignInfo', query, { keepsNestedNulls: true, data: dataRecord<CampaignInfo> })

export const saveCampaign = (body: CampaignSaveBody) => post('saveCampaign', {}, { body, tokenIn: 'header' })

export const saveGenericCampaign = (body: CampaignSaveBody) =>
  post('saveGenericCampaign', {}, { body, tokenIn: 'header' })

/** These campaigns have no list of messages, so all their fields fit into the query. */
const saveAsQuery = (endpoint: Endpoint) => (fields: CampaignSaveBody) => post(endpoint, fields as Fields)

export const saveBirthdayGreetingCampaignInfo = saveAsQuery('saveBirthdayGreetingCampaignInfo')
export const savePYClientReminderCampaignInfo = saveAsQuery('savePYClientReminderCampaignInfo')
export const saveDovCodeCampaignInfo = saveAsQuery('saveDovCodeCampaignInfo')
export const saveOnHoldCampaignInfo = saveAsQuery('saveOnHoldReminder')
export const saveNRCClientCampaignInfo = saveAsQuery('saveNRCClientReminder')

export const activateDeactivateGenericCampaign = (
  query: CampaignQuery & { campaignStatus: 'activate' | 'deactivate' },
) => post('activateDeactivateGenericCampaign', query, { onceOnly: unconfirmedSwitch })

// Defaults

export const isDefaultPublished = (query: CampaignQuery) => get('isDefaultPublished', query)

/** Whether `isDefaultPublished` was refused only because there is no default yet, which isn't an error. */
export const isMissingDefault = (message: string) => message.toUpperCase() === 'PARTNER DEFAULT CAMPAIGN NOT FOUND'

export const publishCampaignAsDefault = (body: CampaignSaveBody) => post('publishCampaignAsDefault', {}, { body })

export const loadDefaultPartnerCampaign = (query: CampaignQuery) =>
  get('loadDefaultPartnerCampaign', query, { keepsNestedNulls: true, data: recordToEdit<CampaignInfo> })

const afterReset = { keepsNestedNulls: true, data: dataRecord<CampaignInfo> }

/** The server expects a GET, although this changes the campaign. */
export const resetCampaignToDefault = (query: CampaignQuery) => get('resetCampaignToDefault', query, afterReset)

export const resetToGenericDefault = (query: CampaignQuery) => post('resetToGenericDefault', query, afterReset)

// Previews

const previewIn = (endpoint: Endpoint, list: string) => (campaignId: Id) =>
  get(
    endpoint,
    { campaignId },
    { data: (reply: CampaignValues) => dataList({ data: reply[list] as CampaignPreviewRecord[] }) },
  )

export const getBirthdayListPreviews = previewIn('getBirthdayListPreviews', 'greetingPreview')
export const previewGenericCampaign = previewIn('previewGenericCampaign', 'data')
export const getCampaignPreview = previewIn('getCampaignPreview', 'campaignPreviews')
export const getPYClientReminderPreview = previewIn('getPYClientReminderPreview', 'pyclientReminderPreview')
export const getDOVCodePreview = previewIn('getDOVCodePreview', 'dovcodePreview')
export const getOnHoldClientReminderPreview = previewIn('getOnHoldClientReminderPreview', 'onHoldClientReminderPreview')
export const getNRCOfferPreview = previewIn('getNRCOfferPreview', 'nrcofferPreview')

// Options for the editors

/** The appointment services. This list comes from the main server, not from the appointment server. */
export const getAllServiceList = (fields: { clientIds?: Id } = {}) =>
  get('getAllService', fields, {
    sendsJsonType: true,
    data: (reply: Sparse<{ data: [id: Id, title: string | null][] }>) =>
      dataList(reply).map(([id, title]): CampaignServiceOption => ({ id, title: title ?? String(id) })),
  })

export const getAllStatuses = () => get('getAllStatuses', {}, { data: dataList<string> })

export const getEngagement = () => get('getEngagement', ofClients(), { data: dataList<EngagementType> })
