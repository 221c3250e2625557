import { type DripCampaignRecord, type DripPreview, unconfirmedBlastWarning } from './blastRecords'
import type { Body } from './http'
import type { Id, Sparse } from './records'
import { get, ofClients, post, unconfirmedWarning } from './send'

type DripList = Sparse<{ dripCampaignList: DripCampaignRecord[]; data: DripCampaignRecord[] }>

export const getAllDripCampaigns = () =>
  get('getAllDripCampaigns', ofClients(), { data: (reply: DripList) => reply.dripCampaignList ?? reply.data ?? [] })

export const getDripCampaignPreview = (body: Body) =>
  post<DripPreview>('getDripCampaignPreview', {}, { body, tokenIn: 'body' })

/** Creates a drip campaign, or updates the one whose `id` is in the body. */
export const saveDripCampaign = (body: Record<string, unknown> & { id?: Id }) => {
  const done = body.id ? 'updated' : 'created'
  return post('saveCampaign', {}, { body, tokenIn: 'body', onceOnly: unconfirmedBlastWarning('drip campaign', done) })
}

export const deleteDripCampaign = (fields: { dripCampaignId: Id }) => post('deleteDripCampaign', fields)

/** Automated campaigns have no `id`, because each client has only one of each kind. */
type CampaignActivationRequest = { campaignId: Id; status: 'activate' | 'deactivate'; id?: Id; clientId?: Id }

/** Switches are once-only, because "try again" could make users switch back what the server has already switched. */
export const unconfirmedSwitch = unconfirmedWarning('change', 'the campaign’s status')

export const activateDeactivateCampaign = (fields: CampaignActivationRequest) =>
  post('activateDeactivateCampaign', fields, { onceOnly: unconfirmedSwitch })
