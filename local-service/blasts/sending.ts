import { libraryFiles } from '../content/library'
import { idsIn } from '../core/fields'
import { pushMessage } from '../core/live'
import { nextId, type Client, type Message } from '../core/state'
import { dayMs } from '../core/time'
import { soloId } from '../session/sample'
import { priceOf, recipientsOf, textsFor, type Audience, type Sender } from './audience'
import { in24Hours } from './fields'
import { balanceOf, book, dayIn } from './ledger'
import { blastsOf, type OneTimeBlast } from './records'
import { wallClock } from './timeZones'

export const oneTimeCampaignId = 6

/** How long a blast has the status "SENDING" */
const sendingMs = 20_000

type Addressed = Pick<
  OneTimeBlast,
  'tagIds' | 'listShortName' | 'suppressTagIds' | 'suppressLists' | 'suppressBlastIds'
>

export const audienceOf = (client: Client, blast: Addressed): Audience => ({
  ...blast,
  suppressedNumbers: blastsOf(client)
    .oneTime.filter(({ id }) => idsIn(blast.suppressBlastIds).includes(String(id)))
    .flatMap(({ reached }) => reached),
})

export const senderOf = (blast: Pick<OneTimeBlast, 'sendFromAssociatedOfficeFirst' | 'fromOfficeId'>): Sender => ({
  prefersOwnOffice: blast.sendFromAssociatedOfficeFirst === 'true',
  officeId: blast.fromOfficeId,
})

/** Sends the blasts that are due, and completes those that were sent. The oldest blast pays first. */
export function updateStatuses(client: Client) {
  for (const blast of blastsOf(client).oneTime.toReversed()) {
    const startsAt = `${blast.startDate} ${in24Hours(blast.startTime).slice(0, 5)}`
    const isDue = blast.now === 'true' || startsAt <= wallClock(blast.timeZone)
    if (blast.status === 'SCHEDULED' && isDue) send(client, blast)
    else if (blast.status === 'SENDING' && (blast.doneAt ?? 0) <= Date.now()) blast.status = 'COMPLETED'
  }
}

/** Sends the blasts that were waiting for funds. Called after a payment. */
export function resumeWaiting(client: Client) {
  for (const blast of blastsOf(client).oneTime.toReversed())
    if (blast.status === 'WAITING_ON_FUNDS') send(client, blast)
}

function send(client: Client, blast: OneTimeBlast) {
  const at = Date.now()
  const sent = deliver(client, blast, at)
  for (const { customer, message } of sent ?? []) pushMessage(client, customer, message)
  Object.assign(blast, sent ? { status: 'SENDING', doneAt: at + sendingMs } : { status: 'WAITING_ON_FUNDS' })
}

/** Charges the account and adds the messages to the conversations. If the balance is too low, returns undefined. */
export function deliver(client: Client, blast: OneTimeBlast, at: number) {
  const { customers } = recipientsOf(client, audienceOf(client, blast))
  const texts = textsFor(client, customers, blast.textTemplate, senderOf(blast))
  const currency = client.paysWithCredits ? 'credits' : 'funds'
  const price = priceOf(texts, blast.mediaFileIds)[currency]
  if (price > balanceOf(client, currency)) return undefined

  const { username, textBlastName } = blast
  book(client, { at, currency, amount: -price, username, campaignType: 'Text Blast', campaignName: textBlastName })
  Object.assign(blast, { sentAt: at, reached: customers.map(({ phone }) => phone) })
  const files = libraryFiles(blast.mediaFileIds).map(({ path }) => path)
  return texts.map(({ customer, office, text }) => {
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
    return { customer, message }
  })
}

/** Adds the sample's purchase of funds or credits, and sends the completed blasts at their past dates. */
export function sendSampleBlasts(client: Client) {
  if (client.id === soloId) return
  const bought = client.paysWithCredits
    ? ({ currency: 'credits', amount: 12_500, paid: 375, expiryDate: dayIn(321) } as const)
    : ({ currency: 'funds', amount: 100, paid: 100 } as const)
  book(client, { ...bought, at: Date.now() - 44 * dayMs, username: client.owner })
  const sent = blastsOf(client).oneTime.filter(({ status }) => status === 'COMPLETED')
  const startOf = ({ startDate, startTime }: OneTimeBlast) => new Date(`${startDate} ${in24Hours(startTime)}`).getTime()
  for (const blast of sent.toSorted((one, other) => startOf(one) - startOf(other)))
    deliver(client, blast, startOf(blast))
}
