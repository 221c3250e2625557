import { libraryFiles } from '../content/library'
import { idsIn } from '../core/fields'
import { pushMessage } from '../core/live'
import { nextId, type Client, type Message } from '../core/state'
import { priceOf, recipientsOf, textsFor, type Audience, type Sender } from './audience'
import { in24Hours } from './fields'
import { balanceOf, book } from './ledger'
import { shelvesOf, type OneTimeBlast } from './shelves'
import { wallClock } from './timeZones'

export const oneTimeCampaignId = 6

/** So long a blast reads "SENDING". */
const sendingMs = 20_000

type Addressed = Pick<
  OneTimeBlast,
  'tagIds' | 'listShortName' | 'suppressTagIds' | 'suppressLists' | 'suppressBlastIds'
>

export const audienceOf = (client: Client, blast: Addressed): Audience => ({
  ...blast,
  suppressedNumbers: shelvesOf(client)
    .oneTime.filter(({ id }) => idsIn(blast.suppressBlastIds).includes(String(id)))
    .flatMap(({ reached }) => reached),
})

export const senderOf = (blast: Pick<OneTimeBlast, 'sendFromAssociatedOfficeFirst' | 'fromOfficeId'>): Sender => ({
  prefersOwnOffice: blast.sendFromAssociatedOfficeFirst === 'true',
  officeId: blast.fromOfficeId,
})

/** Moves every blast on to where the clock and the balance allow it to be, the oldest first. */
export function catchUp(client: Client) {
  for (const blast of shelvesOf(client).oneTime.toReversed()) {
    const startsAt = `${blast.startDate} ${in24Hours(blast.startTime).slice(0, 5)}`
    const isDue = blast.now === 'true' || startsAt <= wallClock(blast.timeZone)
    if (blast.status === 'SCHEDULED' && isDue) send(client, blast)
    else if (blast.status === 'SENDING' && (blast.doneAt ?? 0) <= Date.now()) blast.status = 'COMPLETED'
  }
}

/** After a payment the blasts that waited for it try again. */
export function resumeWaiting(client: Client) {
  for (const blast of shelvesOf(client).oneTime.toReversed())
    if (blast.status === 'WAITING_ON_FUNDS') send(client, blast)
}

function send(client: Client, blast: OneTimeBlast) {
  const { customers } = recipientsOf(client, audienceOf(client, blast))
  const texts = textsFor(client, customers, blast.textTemplate, senderOf(blast))
  const purse = client.paysWithCredits ? 'credits' : 'funds'
  const price = priceOf(texts, blast.mediaFileIds)[purse]
  if (price > balanceOf(client, purse)) {
    blast.status = 'WAITING_ON_FUNDS'
    return
  }

  const { username, textBlastName } = blast
  const at = Date.now()
  book(client, { purse, amount: -price, username, campaignType: 'Text Blast', campaignName: textBlastName })
  const files = libraryFiles(blast.mediaFileIds).map(({ path }) => path)
  for (const { customer, office, text } of texts) {
    const message: Message = {
      id: nextId(),
      direction: 'OUTG',
      text,
      at,
      status: 'DLVD',
      username,
      officeId: office?.id ?? 0,
      campaignId: oneTimeCampaignId,
      files,
    }
    customer.messages.push(message)
    pushMessage(client, customer, message)
  }
  Object.assign(blast, {
    status: 'SENDING',
    sentAt: at,
    doneAt: at + sendingMs,
    reached: customers.map(({ phone }) => phone),
  })
}
