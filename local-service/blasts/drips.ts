import { libraryFiles } from '../content/library'
import { ofClients, oneOf, optional, record, tokenId, whole, type Values } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { nextId, type Client, type User } from '../core/state'
import { checkSender, previewSize, priceOf, recipientsOf, tagDetails, textsFor } from './audience'
import { dripDetailFields, dripFields, in24Hours, emptyText } from './fields'
import { toCents } from './ledger'
import { clientFor, find, blastsOf, type Drip } from './records'

const phrases = { allowCreatingDripCampaignWithBlackListedPhrases: emptyText }

const requestFields = {
  ...dripFields,
  ...phrases,
  tokenId,
  campaignDetails: record({ ...dripDetailFields, ...phrases }),
  clientId: optional(whole),
  id: optional(whole),
}

/** Distinguishes drip campaigns from automated campaigns, which are saved and switched at the same two paths. */
export const isDrip = ({ campaignId }: Record<string, unknown>) => campaignId === '15'

export const saveDrip = endpoint('POST mossgate/saveCampaign.json', {
  body: requestFields,
  answer({ body, user, clients }) {
    const { client, record } = checked({ user, clients }, body)
    if (record) Object.assign(record, body)
    else blastsOf(client).drips.unshift({ ...body, id: nextId(), isActive: true, reached: [] })
    return {}
  },
})

export const switchDrip = endpoint('POST mossgate/activateDeactivateCampaign.json', {
  query: { tokenId, id: whole, campaignId: oneOf('15'), status: oneOf('activate', 'deactivate') },
  answer({ query, user, clients }) {
    find({ user, clients }, 'drips', query.id).record.isActive = query.status === 'activate'
    return {}
  },
})

export const dripEndpoints = [
  endpoint('GET mossgate/dripCampaign/getAllDripCampaigns.json', {
    query: ofClients,
    answer: ({ clients }) => ({
      dripCampaignList: clients.flatMap((client) => blastsOf(client).drips.map((drip) => dripRecord(client, drip))),
    }),
  }),

  endpoint('POST mossgate/getDripCampaignPreview.json', {
    body: requestFields,
    answer({ body, user, clients, origin }) {
      const { client } = checked({ user, clients }, body)
      const { customerTagId, suppressTagId } = body.campaignDetails
      const { total, customers } = recipientsOf(client, { tagIds: customerTagId, suppressTagIds: suppressTagId })
      const steps = body.messagesDetails.map(({ message, mediaFileIds }) => {
        const texts = textsFor(client, customers, message, senderOf(body))
        const mediaFileUrl = libraryFiles(mediaFileIds).map(({ path }) => ({ mediaFileUrl: origin + path }))
        return { texts, mediaFileUrl, ...priceOf(texts, mediaFileIds) }
      })
      const sum = (currency: 'credits' | 'funds') => toCents(steps.reduce((all, step) => all + step[currency], 0))
      const dollars = client.paysWithCredits ? 0 : -sum('funds')
      const [managerFirstName, managerLastName] = client.owner.split(' ').slice(-2)
      return {
        campaignPreviews: customers.slice(0, previewSize).map(({ name }, place) => ({
          customerName: name,
          managerFirstName,
          managerLastName,
          messagesDetails: steps.map(({ texts, mediaFileUrl }) => ({ message: texts[place]?.text, mediaFileUrl })),
        })),
        totalContactCount: total,
        uniqueContactsCount: customers.length,
        customerTagDetails: tagDetails(client, customerTagId),
        suppressTagDetails: tagDetails(client, suppressTagId),
        usedCredit: client.paysWithCredits ? sum('credits') : 0,
        estimatedCost: dollars,
        textBlast: { payment: { amount: dollars } },
      }
    },
  }),

  endpoint('POST mossgate/dripCampaign/deleteDripCampaign.json', {
    query: { tokenId, dripCampaignId: whole },
    answer({ query, user, clients }) {
      find({ user, clients }, 'drips', query.dripCampaignId).remove()
      return {}
    },
  }),
]

type Request = Values<typeof requestFields>

const senderOf = ({ campaignDetails }: Request) => ({
  prefersOwnOffice: campaignDetails.sendFromAssociatedOffice === 'true',
  officeId: campaignDetails.sendFromOffice,
})

/** Checks a request. Returns its account, and the campaign that it changes unless it creates one. */
function checked(caller: { user: User; clients: Client[] }, request: Request): { client: Client; record?: Drip } {
  const { id, clientId, messagesDetails } = request
  const found = id ? find(caller, 'drips', id, clientId) : { client: clientFor(caller, clientId) }
  checkSender(found.client, senderOf(request))
  if (!messagesDetails.every(({ reminderNumber }) => /^\d+$/.test(reminderNumber)))
    throw new Refusal('Each message needs a whole number of days, weeks or months.')
  return found
}

function dripRecord(client: Client, drip: Drip) {
  const { name, description, eventDate, stopOnResponse, sendFromAssociatedOffice, sendFromOffice } =
    drip.campaignDetails
  return {
    dripCampaignId: drip.id,
    campaignId: 15,
    clientId: Number(client.id),
    clientName: client.company,
    status: Number(drip.isActive),
    campaignDetails: { name, description, eventDate, stopOnResponse, sendFromAssociatedOffice, sendFromOffice },
    messagesDetails: drip.messagesDetails.map((step) => ({ ...step, reminderNumber: Number(step.reminderNumber) })),
    sendOn: drip.sendOn,
    startTime: in24Hours(drip.startTime),
    endTime: in24Hours(drip.endTime),
    tagDetails: tagDetails(client, drip.campaignDetails.customerTagId),
    suppressTagDetails: tagDetails(client, drip.campaignDetails.suppressTagId),
  }
}
