import { membersOf } from '../contacts/contactLists'
import { fillPlaceholders } from '../content/placeholders'
import { tagRecord } from '../content/tags'
import { idsIn } from '../core/fields'
import { Refusal } from '../core/refusals'
import type { Client, Customer } from '../core/state'
import { toCents } from './ledger'

export interface Audience {
  tagIds: string
  suppressTagIds: string
  listShortName?: string
  suppressLists?: string
  /** The recipients of earlier blasts that the user has excluded from this one */
  suppressedNumbers?: string[]
}

/** The customers who get a blast. `total` counts those who are in several of its tags and lists more than once. */
export function recipientsOf(client: Client, audience: Audience) {
  const named = (tagIds: string, lists = '') => [
    ...idsIn(tagIds).flatMap((id) =>
      [...client.customers.values()].filter(({ tags }) => tags.some((tag) => String(tag.id) === id)),
    ),
    ...idsIn(lists).flatMap((shortName) => membersOf(client, shortName)),
  ]
  const suppressed = new Set([
    ...named(audience.suppressTagIds, audience.suppressLists).map(({ phone }) => phone),
    ...(audience.suppressedNumbers ?? []),
  ])
  const all = named(audience.tagIds, audience.listShortName).filter(
    ({ phone, lists, members }) => !members && !suppressed.has(phone) && !Object.values(lists).some(Boolean),
  )
  return { total: all.length, customers: [...new Set(all)] }
}

export interface Sender {
  /** Send from the office that last texted with the customer, and from `officeId` only if there is none. */
  prefersOwnOffice: boolean
  officeId?: number
}

export function checkSender({ offices }: Client, { prefersOwnOffice, officeId }: Sender) {
  if (officeId === undefined ? !prefersOwnOffice : !offices.some(({ id }) => id === officeId))
    throw new Refusal('Please choose one of your offices to send from.')
}

/** The message for each customer, with its placeholders filled in, and the office that sends it */
export const textsFor = (client: Client, customers: Customer[], template: string, sender: Sender) =>
  customers.map((customer, place) => {
    const wanted = (sender.prefersOwnOffice && customer.messages.at(-1)?.officeId) || sender.officeId
    const office = client.offices.find(({ id }) => id === wanted) ?? client.offices[place % client.offices.length]
    return { customer, office, text: fillPlaceholders(template, { client, customer, officeId: office?.id }) }
  })

export const creditsForMms = 3
const dollarsForCredit = 0.03

/** Each segment of a text message costs a credit. A message with files has a fixed price. */
export function priceOf(texts: { text: string }[], mediaFileIds: string) {
  const creditsFor = ({ length }: string) => (mediaFileIds ? creditsForMms : length > 160 ? Math.ceil(length / 153) : 1)
  const credits = texts.reduce((sum, { text }) => sum + creditsFor(text), 0)
  return { credits, funds: toCents(credits * dollarsForCredit) }
}

export const tagDetails = (client: Client, tagIds: string) =>
  idsIn(tagIds).flatMap((wanted) =>
    client.tags.filter(({ id }) => String(id) === wanted).map((tag) => tagRecord(client, tag)),
  )

/** The number of recipients that a preview shows */
export const previewSize = 10

type Mailing = Sender & {
  template: string
  mediaFileIds: string
  schedule: { now: boolean; startDate: string; startTime: string; endDate?: string; endTime: string; timeZone: string }
}

/** The preview of a one-time or recurring blast: the first recipients' messages, and the cost of sending it once */
export function previewOf(client: Client, audience: Audience, mailing: Mailing) {
  const { total, customers } = recipientsOf(client, audience)
  const texts = textsFor(client, customers, mailing.template, mailing)
  const { credits, funds } = priceOf(texts, mailing.mediaFileIds)
  return {
    textBlastPreviewList: texts.slice(0, previewSize).map(({ customer, office, text }) => ({
      customerName: customer.name,
      office: { name: office?.name },
      message: text,
    })),
    textBlast: {
      ...mailing.schedule,
      tagDetails: tagDetails(client, audience.tagIds),
      suppressTags: audience.suppressTagIds,
      mediaFieldIds: mailing.mediaFileIds,
      officeId: mailing.officeId ?? null,
      payment: { amount: client.paysWithCredits ? 0 : -funds },
      usedCredit: client.paysWithCredits ? credits : 0,
    },
    totalContactCount: total,
    uniqueContactsCount: customers.length,
  }
}
