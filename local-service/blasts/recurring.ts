import { contactLists } from '../contacts/contactLists'
import { idsIn, ofClients, oneOf, optional, tokenId, whole, type Values } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal } from '../core/refusals'
import { nextId, type Client } from '../core/state'
import { checkSender, previewOf, recipientsOf, tagDetails, type Audience } from './audience'
import { in24Hours, recurringFields, trueOrFalse } from './fields'
import { clientFor, find, blastsOf, type RecurringBlast } from './records'
import { timeZones, wallClock } from './timeZones'

const requestFields = {
  ...recurringFields,
  tokenId,
  sendFromAssociatedOffice: trueOrFalse,
  officeId: optional(whole),
  clientId: optional(whole),
}
const noPhrases = oneOf('false')

type Request = Values<typeof requestFields>

export const recurringEndpoints = [
  endpoint('GET mossgate/recurringTextBlast/getAll.json', {
    query: ofClients,
    answer: ({ clients }) => ({
      data: clients.flatMap((client) => blastsOf(client).recurring.map((blast) => recurringRecord(client, blast))),
    }),
  }),

  endpoint('POST mossgate/recurringTextBlast/preview.json', {
    body: { ...requestFields, recurringBlastId: optional(whole) },
    answer({ body, user, clients }) {
      const { recurringBlastId, clientId, startDate, startTime, endDate, endTime, timeZone } = body
      const caller = { user, clients }
      const client = recurringBlastId
        ? find(caller, 'recurring', recurringBlastId, clientId).client
        : clientFor(caller, clientId)
      check(client, body)
      return previewOf(client, audienceOf(client, body), {
        ...senderOf(body),
        template: body.messageTemplate,
        mediaFileIds: body.mediaFileIds,
        schedule: { now: false, startDate, startTime, endDate, endTime, timeZone },
      })
    },
  }),

  endpoint('POST mossgate/recurringTextBlast/create.json', {
    query: { clientId: optional(whole), allowCreatingRecurringTextBlastWithBlackListedPhrases: optional(noPhrases) },
    body: requestFields,
    answer({ query, body, user, clients }) {
      const client = clientFor({ user, clients }, query.clientId)
      check(client, body)
      blastsOf(client).recurring.unshift({ ...body, id: nextId() })
      return {}
    },
  }),

  endpoint('POST mossgate/recurringTextBlast/update.json', {
    query: { recurringTextBlastId: whole, allowCreatingRecurringTextBlastWithBlackListedPhrases: noPhrases },
    body: { ...requestFields, recurringBlastId: whole },
    answer({ query, body, user, clients }) {
      const { client, record } = find({ user, clients }, 'recurring', query.recurringTextBlastId, body.clientId)
      check(client, body)
      Object.assign(record, body)
      return {}
    },
  }),

  endpoint('POST mossgate/recurringTextBlast/delete.json', {
    query: { tokenId, recurringTextBlastId: whole },
    answer({ query, user, clients }) {
      find({ user, clients }, 'recurring', query.recurringTextBlastId).remove()
      return {}
    },
  }),
]

const senderOf = (request: Request) => ({
  prefersOwnOffice: request.sendFromAssociatedOffice === 'true',
  officeId: request.officeId,
})

const ownAudience = (blast: Values<typeof recurringFields>): Audience => ({
  ...blast,
  suppressTagIds: blast.suppressTags,
})

const audienceOf = (client: Client, request: Request): Audience => ({
  ...ownAudience(request),
  suppressedNumbers: blastsOf(client)
    .recurring.filter(({ id }) => idsIn(request.suppressBlastIds).includes(String(id)))
    .flatMap((other) => recipientsOf(client, ownAudience(other)).customers.map(({ phone }) => phone)),
})

/** Checks the repeat rule, which the app sends unchecked. */
function check(client: Client, request: Request) {
  checkSender(client, senderOf(request))
  if (!/^[1-9]\d*$/.test(request.recurringNumber)) throw new Refusal('Please enter how often the text blast repeats.')
  if (request.endDate < request.startDate) throw new Refusal('The end date lies before the start date.')
  if (!timeZones.some(({ code }) => code === request.timeZone)) throw new Refusal('Please choose a time zone.')
}

function recurringRecord(client: Client, blast: RecurringBlast) {
  const today = wallClock(blast.timeZone).slice(0, 10)
  const list = contactLists.find(({ shortName }) => shortName === idsIn(blast.listShortName)[0])
  return {
    recurringBlastId: blast.id,
    campaignId: 11,
    clientId: Number(client.id),
    clientName: client.company,
    recurringTextBlastName: blast.recurringTextBlastName,
    status: today < blast.startDate ? 'SCHEDULED' : today > blast.endDate ? 'COMPLETED' : 'ACTIVE',
    startDate: blast.startDate,
    endDate: blast.endDate,
    startTime: in24Hours(blast.startTime),
    endTime: in24Hours(blast.endTime),
    resumeStartTime: in24Hours(blast.resumeStartTime),
    resumeEndTime: in24Hours(blast.resumeEndTime),
    timeZone: blast.timeZone,
    sendOn: blast.sendOn,
    messageTemplate: blast.messageTemplate,
    mediaFieldIds: blast.mediaFileIds,
    recurringNumber: Number(blast.recurringNumber),
    recurringInterval: blast.recurringInterval,
    recurringWeekOfMonth: blast.recurringWeekOfMonth,
    recurringDayOfWeek: blast.recurringDayOfWeek,
    tagDetails: tagDetails(client, blast.tagIds),
    suppressTagDetails: tagDetails(client, blast.suppressTags),
    customerContactList: list ? { id: list.id, name: list.name, shortName: list.shortName } : null,
    suppressLists: blast.suppressLists,
    suppressBlastIds: blast.suppressBlastIds,
    sendFromOneOffice: blast.sendFromOneOffice,
    sendFromAssociatedOffice: blast.sendFromAssociatedOffice,
    officeId: blast.fromOfficeId ?? null,
  }
}
