import dayjs from 'dayjs'
import { brandWarning } from '../conversations/messages'
import { localDay } from '../conversations/records'
import { filled, flag, ids, optional, tokenId, whole, type Fields, type Values } from '../core/fields'
import { endpoint } from '../core/http'
import { Refusal, WrongRequest } from '../core/refusals'
import { nextId, type Client, type User } from '../core/state'
import { checkSender, previewOf, recipientsOf, tagDetails } from './audience'
import { idsOrNone, in24Hours, looseDay, mailingFields, emptyText, trueOrFalse } from './fields'
import { clientFor, find, blastsOf, type OneTimeBlast } from './records'
import { audienceOf, updateStatuses, oneTimeCampaignId, senderOf } from './sending'
import { ownZone, timeZones, wallClock } from './timeZones'

/** The number of messages that an account's blasts may send in a day */
const dailyLimit = 100

const blastFields = {
  ...mailingFields,
  tokenId,
  textBlastName: filled,
  textTemplate: filled,
  suppressTagIds: idsOrNone,
  now: trueOrFalse,
  sendFromAssociatedOfficeFirst: trueOrFalse,
  allowCreatingTextBlastWithBlackListedPhrases: emptyText,
  clientId: optional(whole),
}
const requestFields = { ...blastFields, status: emptyText }
const draftFields = { ...blastFields, startDate: looseDay, shortenUrl: trueOrFalse }

type Request = Values<typeof blastFields>
type Caller = { user: User; clients: Client[] }

/** An endpoint to which the app sends the same fields twice, in the query and in the body. */
const doubledEndpoint = <F extends Fields>(
  name: string,
  fields: F,
  answer: (request: Values<F>, caller: Caller) => object,
) =>
  endpoint(`POST mossgate/${name}.json`, {
    query: fields,
    body: fields,
    answer({ query, body, user, clients }) {
      if (JSON.stringify(query) !== JSON.stringify(body)) throw new WrongRequest('The query and the body differ.')
      return answer(body, { user, clients })
    },
  })

const oneBlast = { tokenId, textBlastId: whole, clientId: optional(whole) }

export const oneTimeEndpoints = [
  endpoint('POST mossgate/getTextBlastList.json', {
    query: { clientIds: optional(ids) },
    body: { tokenId },
    answer({ clients }) {
      clients.forEach(updateStatuses)
      return {
        textBlastList: clients.flatMap((client) => blastsOf(client).oneTime.map((blast) => blastRecord(client, blast))),
      }
    },
  }),

  endpoint('POST mossgate/dailyTextBlastLimit.json', {
    query: { tokenId },
    body: {
      suppressTagIds: idsOrNone,
      listShortName: idsOrNone,
      tagIds: idsOrNone,
      suppressBlastIds: idsOrNone,
      suppressLists: idsOrNone,
      mms: flag,
      clientIds: optional(ids),
    },
    answer({ body, clients }) {
      for (const client of clients) {
        const left = Math.max(0, dailyLimit - sentToday(client))
        if (recipientsOf(client, audienceOf(client, body)).customers.length > left)
          throw new Refusal(`This text blast is over your daily limit: ${left} of ${dailyLimit} texts are left today.`)
      }
      return {}
    },
  }),

  doubledEndpoint('previewTextBlast', { ...requestFields, textBlastId: optional(whole) }, (request, caller) => {
    const { textBlastId, clientId } = request
    const client = textBlastId ? find(caller, 'oneTime', textBlastId, clientId).client : clientFor(caller, clientId)
    const blast = checked(client, request)
    const { startDate, startTime, endTime, timeZone } = blast
    return previewOf(client, audienceOf(client, blast), {
      ...senderOf(blast),
      template: blast.textTemplate,
      mediaFileIds: blast.mediaFileIds,
      schedule: { now: blast.now === 'true', startDate, startTime, endDate: endDateOf(blast), endTime, timeZone },
    })
  }),

  doubledEndpoint('createTextBlast', { ...requestFields, tenDlcVerification: flag }, (request, caller) => {
    const client = clientFor(caller, request.clientId)
    const blast = sendable(client, request)
    if (!client.isBrandFiled && request.tenDlcVerification) throw new Refusal(brandWarning, 'warning')
    add(client, caller.user, { ...blast, status: 'SCHEDULED' })
    updateStatuses(client)
    return { message: 'The text blast has been created.' }
  }),

  doubledEndpoint('updateTextBlast', { ...requestFields, textBlastId: whole }, (request, caller) => {
    const { client, record } = unsent(caller, request)
    Object.assign(record, sendable(client, request), { status: 'SCHEDULED' })
    updateStatuses(client)
    return { message: 'The text blast has been updated.' }
  }),

  doubledEndpoint('createDraftTextBlast', draftFields, (request, caller) =>
    draftOutcome(() => add(clientFor(caller, request.clientId), caller.user, draftOf(request))),
  ),

  doubledEndpoint('updateDraftTextBlast', { ...draftFields, textBlastId: whole }, (request, caller) =>
    draftOutcome(() => Object.assign(unsent(caller, request).record, draftOf(request))),
  ),

  endpoint('POST mossgate/deleteTextBlast.json', {
    query: oneBlast,
    answer({ query, user, clients }) {
      const { record, remove } = find({ user, clients }, 'oneTime', query.textBlastId, query.clientId)
      if (record.status === 'SENDING') throw new Refusal('Please stop this text blast before you delete it.')
      remove()
      return { message: 'The text blast has been deleted.' }
    },
  }),

  endpoint('POST mossgate/stopRunningTextBlast.json', {
    query: oneBlast,
    answer({ query, user, clients }) {
      const { record } = find({ user, clients }, 'oneTime', query.textBlastId, query.clientId)
      if (!['SCHEDULED', 'SENDING'].includes(record.status)) throw new Refusal('This text blast is not running.')
      record.status = 'STOPPED'
      return { message: 'The text blast has been stopped.' }
    },
  }),
]

const sentToday = (client: Client) =>
  blastsOf(client)
    .oneTime.filter(({ sentAt }) => sentAt && localDay(sentAt) === localDay(Date.now()))
    .reduce((sum, { reached }) => sum + reached.length, 0)

const add = (client: Client, user: User, blast: Request & Pick<OneTimeBlast, 'status'>) =>
  blastsOf(client).oneTime.unshift({
    ...blast,
    id: nextId(),
    reached: [],
    username: `${user.firstName} ${user.lastName}`,
  })

function unsent(caller: Caller, { textBlastId, clientId }: { textBlastId: number; clientId?: number }) {
  const found = find(caller, 'oneTime', textBlastId, clientId)
  if (found.record.sentAt) throw new Refusal('This text blast has gone out and can no longer be changed.')
  return found
}

/** Checks a blast's sender and schedule. A blast that is sent now gets the account's time zone. */
function checked(client: Client, request: Request) {
  checkSender(client, senderOf(request))
  if (request.now === 'true') return { ...request, timeZone: ownZone }
  if (!timeZones.some(({ code }) => code === request.timeZone)) throw new Refusal('Please choose a time zone.')
  if (request.startDate < wallClock(request.timeZone).slice(0, 10)) throw new Refusal('The start date has passed.')
  return request
}

function sendable(client: Client, request: Request) {
  if (!recipientsOf(client, audienceOf(client, request)).total) throw new Refusal('Nobody would get this text blast.')
  return checked(client, request)
}

const draftOf = (request: Request) => ({
  ...request,
  startDate: request.startDate.replace(/-(\d)\b/g, '-0$1'),
  status: 'DRAFT' as const,
})

/** Saving a draft always replies with status "success". Whether it worked is in `textBlastResponse`. */
function draftOutcome(save: () => void) {
  try {
    save()
    return { textBlastResponse: { status: 'success' } }
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return { textBlastResponse: { status: 'error', message: error.message } }
  }
}

/** The day on which a blast's time window ends. An end before the start is a time of the next day. */
const endDateOf = ({ startDate, startTime, endTime }: Pick<OneTimeBlast, 'startDate' | 'startTime' | 'endTime'>) =>
  in24Hours(endTime) < in24Hours(startTime) ? dayjs(startDate).add(1, 'day').format('YYYY-MM-DD') : startDate

const blastRecord = (client: Client, blast: OneTimeBlast) => ({
  blastId: blast.id,
  campaignId: oneTimeCampaignId,
  clientId: Number(client.id),
  clientName: client.company,
  textBlastName: blast.textBlastName,
  status: blast.status,
  now: blast.now === 'true',
  startDate: blast.startDate,
  startTime: blast.startTime,
  endTime: blast.endTime,
  endDateTime: blast.status === 'DRAFT' ? null : `${endDateOf(blast)} ${in24Hours(blast.endTime)}`,
  timeZone: blast.timeZone,
  resumeStartTime: blast.resumeStartTime,
  resumeEndTime: blast.resumeEndTime,
  sendOn: blast.sendOn,
  messageTemplate: blast.textTemplate,
  mediaFieldIds: blast.mediaFileIds,
  tagDetails: tagDetails(client, blast.tagIds),
  suppressTagDetails: tagDetails(client, blast.suppressTagIds),
  suppressContactLists: blast.suppressLists,
  suppressBlastIds: blast.suppressBlastIds,
  sendFromOneOffice: blast.sendFromOneOffice,
  sendFromAssociatedOfficeFirst: blast.sendFromAssociatedOfficeFirst,
  officeId: blast.fromOfficeId ?? null,
})
