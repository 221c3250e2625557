import { diaryOf } from '../appointments/diary'
import { assertShape, ids, ofClients, oneOf, optional, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import type { Client } from '../core/state'
import { asRead, campaignWith, catalogue, type Campaign, type Content } from './catalogue'
import { savedCampaign, partnerDefaults, recordOf } from './records'
import { engagementTypes, factoryDefaults } from './sample'

const named = { campaignId: whole, clientId: optional(whole) }
const aboutCampaign = { tokenId, ...named }
const turn = oneOf('activate', 'deactivate')

/** The client with this id, or by default the first one that the session works on. */
export function clientFor(clients: Client[], clientId?: unknown) {
  const client = clientId ? clients.find(({ id }) => id === String(clientId)) : clients[0]
  if (!client) throw new WrongRequest('This user works on no such client.')
  return client
}

const isTyped = ({ family }: Campaign) => family === 'typed'
const isGeneric = ({ family }: Campaign) => family === 'generic'

/** The Appointment Reminder is an exception: it is read like a typed campaign, but switched like a generic one. */
const hasTypedSwitch = (campaign: Campaign) => isTyped(campaign) && campaign.code !== 'AR'

const hasGenericReset = ({ code }: Campaign) => ['AHR', 'RA', 'EC', 'AAR'].includes(code)

function save(path: string, clients: Client[], { campaignId, clientId, ...sent }: Content) {
  const campaign = campaignWith(campaignId, (known) => known.savedBy === path)
  assertShape(sent, { ...campaign.takes, ...campaign.alsoSaves }, 'campaign')
  const saved = savedCampaign(clientFor(clients, clientId), campaign)
  const { status, ...content } = sent
  saved.content = asRead(content)
  if (status !== undefined) saved.isOn = status === '1'
  return {}
}

const saveWithBody = (path: string) =>
  endpoint(`POST mossgate/${path}.json`, {
    readsOwnBody: true,
    answer: async ({ clients, context }) => save(path, clients, await context.req.json()),
  })

const saveWithQuery = ({ savedBy, takes }: Campaign) =>
  endpoint(`POST mossgate/${savedBy}.json`, {
    query: { ...aboutCampaign, ...takes },
    answer({ clients, context }) {
      const { tokenId: _token, ...sent } = context.req.query()
      return save(savedBy, clients, sent)
    },
  })

/** Reads the content of a default that a partner publishes. `defaultIs` says where the request has it. */
function defaultIn({ defaultIs, takes, publishes }: Campaign, { campaignDetails, ...beside }: Content) {
  const isUnwrapped = defaultIs === 'unwrapped'
  if (isUnwrapped ? campaignDetails : Object.keys(beside).length > 0 || !campaignDetails)
    throw new WrongRequest(`This campaign's default stands ${isUnwrapped ? 'outside' : 'in'} campaignDetails.`)
  const content = isUnwrapped
    ? beside
    : defaultIs === 'rows'
      ? { campaignSpecificDetails: campaignDetails }
      : campaignDetails
  assertShape(content, { ...takes, ...publishes }, 'default')
  return asRead(content)
}

function publishedFor({ code }: Campaign) {
  const content = partnerDefaults().get(code)
  if (!content) throw new Refusal('Partner default campaign not found')
  return content
}

function reset(client: Client, campaign: Campaign) {
  savedCampaign(client, campaign).content = factoryDefaults(client)[campaign.code]
  return { data: recordOf(client, campaign) }
}

/** Typed campaigns share these two paths with drip campaigns: index.ts combines the endpoints. */
export const saveTypedCampaign = saveWithBody('saveCampaign')

export const switchTypedCampaign = endpoint('POST mossgate/activateDeactivateCampaign.json', {
  query: { ...aboutCampaign, status: turn },
  answer({ query, clients }) {
    savedCampaign(clientFor(clients, query.clientId), campaignWith(query.campaignId, hasTypedSwitch)).isOn =
      query.status === 'activate'
    return {}
  },
})

export const campaignEndpoints = [
  endpoint('GET mossgate/getCamapignLefNavigation.json', {
    query: { tokenId },
    answer: ({ clients, context }) =>
      context.json([
        ...catalogue.map((campaign) => ({
          campaignId: campaign.id,
          campaignName: campaign.name,
          status: savedCampaign(clientFor(clients), campaign).isOn,
        })),
        { campaignId: 41, campaignName: 'Loyalty Points', status: true },
      ]),
  }),

  endpoint('GET mossgate/getCampaignDetailsForSelectedClients.json', {
    query: { tokenId, campaignId: whole, clientIds: ids },
    answer: ({ query, clients }) => ({
      data: clients.map((client) => ({
        clientId: Number(client.id),
        clientName: client.company,
        status: savedCampaign(client, campaignWith(query.campaignId)).isOn,
      })),
    }),
  }),

  endpoint('GET mossgate/getCampaignInfo.json', {
    query: aboutCampaign,
    answer: ({ query, clients }) => ({
      campaignInfoList: [recordOf(clientFor(clients, query.clientId), campaignWith(query.campaignId, isTyped))],
    }),
  }),

  endpoint('GET mossgate/generic/getCampaignInfo.json', {
    query: aboutCampaign,
    answer: ({ query, clients }) => ({
      data: recordOf(clientFor(clients, query.clientId), campaignWith(query.campaignId, isGeneric)),
    }),
  }),

  saveWithBody('generic/saveCampaign'),
  ...catalogue.filter((campaign) => !campaign.savedBy.endsWith('saveCampaign')).map(saveWithQuery),

  endpoint('POST mossgate/generic/activateDeactivateCampaign.json', {
    query: { ...aboutCampaign, campaignStatus: turn },
    answer({ query, clients }) {
      const campaign = campaignWith(query.campaignId, (known) => !hasTypedSwitch(known))
      savedCampaign(clientFor(clients, query.clientId), campaign).isOn = query.campaignStatus === 'activate'
      return {}
    },
  }),

  endpoint('GET mossgate/isDefaultPublished.json', {
    query: aboutCampaign,
    answer: ({ query }) => ({ data: Boolean(publishedFor(campaignWith(query.campaignId))) }),
  }),

  endpoint('POST mossgate/publishCampaignAsDefault.json', {
    query: { tokenId },
    readsOwnBody: true,
    async answer({ user, context }) {
      if (user.role.roleName !== 'Partner') throw new Refusal('Only partners can publish a default.')
      const { campaignId, clientId: _client, ...sent }: Content = await context.req.json()
      const campaign = campaignWith(campaignId)
      partnerDefaults().set(campaign.code, defaultIn(campaign, sent))
      return {}
    },
  }),

  // A default belongs to no account and never runs, so the reply has no ids and is switched off.
  endpoint('GET mossgate/loadDefaultPartnerCampaign.json', {
    query: aboutCampaign,
    answer({ query, clients }) {
      const campaign = campaignWith(query.campaignId)
      const record = recordOf(clientFor(clients, query.clientId), campaign, {
        isOn: false,
        content: publishedFor(campaign),
      })
      return { data: { ...record, id: null, clientId: null } }
    },
  }),

  endpoint('GET mossgate/resetCampaignToDefault.json', {
    query: aboutCampaign,
    answer: ({ query, clients }) =>
      reset(
        clientFor(clients, query.clientId),
        campaignWith(query.campaignId, (known) => !hasGenericReset(known)),
      ),
  }),

  endpoint('POST mossgate/generic/resetToDefault.json', {
    query: aboutCampaign,
    answer: ({ query, clients }) =>
      reset(clientFor(clients, query.clientId), campaignWith(query.campaignId, hasGenericReset)),
  }),

  endpoint('GET mossgate/appointment/getAllServices.json', {
    query: ofClients,
    answer: ({ clients }) => ({
      data: clients.flatMap((client) => diaryOf(client).services.map(({ id, name }) => [id, name])),
    }),
  }),

  endpoint('GET mossgate/appointment/getAllStatuses.json', {
    query: { tokenId },
    answer: ({ clients }) => ({
      data: [...new Set(clients.flatMap((client) => diaryOf(client).statuses.map(({ name }) => name)))],
    }),
  }),

  endpoint('GET mossgate/getEngagement.json', {
    query: ofClients,
    answer: ({ clients }) => ({ data: clients.flatMap(engagementTypes) }),
  }),
]
