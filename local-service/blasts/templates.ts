import { localTime } from '../conversations/records'
import { filled, ids, isRecord, oneOf, optional, record, tokenId, whole, type Fields } from '../core/fields'
import { either, endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { nextId, type Client } from '../core/state'
import { tagDetails } from './audience'
import {
  dripDetailFields,
  dripFields,
  idsOrNone,
  mailingFields,
  emptyText,
  recurringFields,
  trueOrFalse,
} from './fields'
import { clientFor, find, blastsOf, type Template } from './records'

const access = oneOf('private', 'public')

const oneTime = {
  ...mailingFields,
  access,
  textBlastName: filled,
  messageTemplate: filled,
  suppressTags: idsOrNone,
  now: trueOrFalse,
  sendFromAssociatedOfficeFirst: trueOrFalse,
  allowCreatingTextBlastWithBlackListedPhrases: emptyText,
}
const recurring = {
  ...recurringFields,
  access,
  sendFromAssociatedOfficeFirst: trueOrFalse,
  allowCreatingRecurringTextBlastWithBlackListedPhrases: trueOrFalse,
}
const drip = { ...dripFields, access, tokenId, campaignDetails: record(dripDetailFields) }

const family = { tokenId, campaignId: oneOf('6', '11', '15'), clientId: optional(whole) }

const create = (fields: Fields) =>
  endpoint('POST mossgate/createMyCampaignTemplate.json', {
    query: family,
    body: fields,
    answer({ query, body, user, clients }) {
      const template = { id: nextId(), campaignId: query.campaignId, ...contentOf(body) }
      blastsOf(clientFor({ user, clients }, query.clientId)).templates.unshift(template)
      return { message: 'The template has been created.' }
    },
  })

const update = (fields: Fields) =>
  endpoint('POST mossgate/updateMyCampaignTemplate.json', {
    query: { ...family, campaignTemplateId: whole },
    body: fields,
    answer({ query, body, user, clients }) {
      const { record } = find({ user, clients }, 'templates', query.campaignTemplateId, query.clientId)
      if (record.publishedAt && user.role.roleName !== 'Partner')
        throw new Refusal('Only a partner can change a published template.')
      Object.assign(record, contentOf(body))
      return {}
    },
  })

/** One endpoint for the templates of one-time blasts, recurring blasts and drip campaigns. Their bodies differ. */
const byFamily = (call: typeof create, dripBody: Fields) =>
  either(
    ({ campaignId }) => campaignId === '6',
    call(oneTime),
    either(({ campaignId }) => campaignId === '11', call(recurring), call(dripBody)),
  )

export const templateEndpoints = [
  endpoint('GET mossgate/getMyCampaignTemplates.json', {
    query: { tokenId, campaignId: family.campaignId, clientIds: optional(ids) },
    answer: ({ query, clients }) => ({
      data: clients.flatMap((client) =>
        blastsOf(client)
          .templates.filter(({ campaignId }) => campaignId === query.campaignId)
          .map((template) => templateRecord(client, template)),
      ),
    }),
  }),

  byFamily(create, { ...drip, customerTagIds: idsOrNone, suppressTagIds: idsOrNone }),
  byFamily(update, { ...drip, allowCreatingDripCampaignWithBlackListedPhrases: emptyText, id: whole }),

  endpoint('POST mossgate/deleteMyCampaignTemplate.json', {
    query: { tokenId, myCampaignTemplateId: whole, clientId: optional(whole) },
    answer({ query, user, clients }) {
      const { record, remove } = find({ user, clients }, 'templates', query.myCampaignTemplateId, query.clientId)
      if (record.publishedAt) throw new Refusal('A published template can not be deleted.')
      remove()
      return {}
    },
  }),
]

const contentOf = (body: Record<string, unknown>) => ({
  access: String(body.access),
  tagIds: String(isRecord(body.campaignDetails) ? body.campaignDetails.customerTagId : body.tagIds),
  details: body,
})

/** The saved fields that the server sends back for a template. It leaves out the dates and the contact lists. */
const sentBack = `textBlastName recurringTextBlastName messageTemplate mediaFileIds sendOn timeZone startTime endTime
  resumeStartTime resumeEndTime suppressTags suppressLists suppressBlastIds sendFromOneOffice
  sendFromAssociatedOfficeFirst fromOfficeId recurringNumber recurringInterval recurringWeekOfMonth recurringDayOfWeek
  messagesDetails`.split(/\s+/)

const templateRecord = (client: Client, { id, access, publishedAt, tagIds, details }: Template) => ({
  id,
  clientId: Number(client.id),
  access,
  published: publishedAt ? 1 : 0,
  publishedOn: publishedAt ? localTime(publishedAt) : null,
  tagDetails: tagDetails(client, tagIds),
  campaignTemplateDetails: {
    ...Object.fromEntries(sentBack.map((name) => [name.replace(/[A-Z]/g, '_$&').toUpperCase(), details[name]])),
    NOW: details.now && details.now === 'true',
    DRIP_CAMPAIGN_DETAILS: details.campaignDetails,
  },
})
