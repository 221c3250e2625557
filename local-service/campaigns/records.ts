import { isRecord } from '../core/fields'
import { perClient } from '../core/perClient'
import { state, type Client } from '../core/state'
import { catalogue, type Campaign, type Code, type Content } from './catalogue'
import { engagementTypes, factoryDefaults, ownCampaigns, runningAtFirst } from './sample'

interface SavedCampaign {
  isOn: boolean
  content: Content
}

const campaignsOf = perClient((client) => {
  const [defaults, own] = [factoryDefaults(client), ownCampaigns(client)]
  const saved = catalogue.map(({ code }) => [
    code,
    { isOn: runningAtFirst(client).includes(code), content: own[code] ?? defaults[code] },
  ])
  return Object.fromEntries(saved) as Record<Code, SavedCampaign>
})

export const savedCampaign = (client: Client, { code }: Campaign) => campaignsOf(client)[code]

const published = new WeakMap<object, Map<Code, Content>>()

/** The defaults that partners have published for all accounts. `/dev/reset` drops them by replacing `state.clients`. */
export function partnerDefaults() {
  const defaults = published.get(state.clients) ?? new Map<Code, Content>()
  published.set(state.clients, defaults)
  return defaults
}

export const rowsIn = (list: unknown) => (Array.isArray(list) ? list.filter(isRecord) : [])

/** Adds a row's engagement type. As from the real server, it is sometimes an object and sometimes a list of one. */
function withEngagement(client: Client, row: Content, index: number) {
  const type = engagementTypes(client).find(({ id }) => String(id) === String(row.ENGAGEMENT_ID))
  return type ? { ...row, ENGAGEMENT_DETAILS: index % 2 ? [type] : type } : row
}

/** A campaign as the app reads it */
export function recordOf(
  client: Client,
  campaign: Campaign,
  { isOn, content } = savedCampaign(client, campaign),
): Content {
  const record = { ...content, campaignId: campaign.id, status: isOn }
  if (campaign.family === 'typed') return record
  return {
    id: Number(client.id) * 100 + campaign.id,
    clientId: client.id,
    productId: 7,
    usingDefault: false,
    ...record,
    messageDetails: rowsIn(content.messageDetails).map((row, index) => withEngagement(client, row, index)),
  }
}
