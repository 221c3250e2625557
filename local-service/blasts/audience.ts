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
  /** The numbers that earlier blasts have reached, where those are suppressed */
  suppressedNumbers?: string[]
}

/** Who gets a blast. `total` counts a customer once for each tag and list that names them. */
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
  /** Whether the office that a customer knows comes before `officeId` */
  prefersOwnOffice: boolean
  officeId?: number
}

export function checkSender({ offices }: Client, { prefersOwnOffice, officeId }: Sender) {
  if (officeId === undefined ? !prefersOwnOffice : !offices.some(({ id }) => id === officeId))
    throw new Refusal('Please choose one of your offices to send from.')
}

/** Each customer's own text, and the office that it comes from. */
export const textsFor = (client: Client, customers: Customer[], template: string, sender: Sender) =>
  customers.map((customer, place) => {
    const wanted = (sender.prefersOwnOffice && customer.messages.at(-1)?.officeId) || sender.officeId
    const office = client.offices.find(({ id }) => id === wanted) ?? client.offices[place % client.offices.length]
    return { customer, office, text: fillPlaceholders(template, { client, customer, officeId: office?.id }) }
  })

export const creditsForMms = 3
const dollarsForCredit = 0.03

/** A credit for each segment of each text; a text with files has a price of its own. */
export function priceOf(texts: { text: string }[], mediaFileIds: string) {
  const creditsFor = ({ length }: string) => (mediaFileIds ? creditsForMms : length > 160 ? Math.ceil(length / 153) : 1)
  const credits = texts.reduce((sum, { text }) => sum + creditsFor(text), 0)
  return { credits, funds: toCents(credits * dollarsForCredit) }
}

export const tagDetails = (client: Client, tagIds: string) =>
  idsIn(tagIds).flatMap((wanted) =>
    client.tags.filter(({ id }) => String(id) === wanted).map((tag) => tagRecord(client, tag)),
  )

/** A preview shows the first recipients only. */
export const previewed = 10

type Mailing = Sender & {
  template: string
  mediaFileIds: string
  schedule: { now: boolean; startDate: string; startTime: string; endDate?: string; endTime: string; timeZone: string }
}

/** A one-time or recurring blast as its recipients would get it, with what one sending costs. */
export function previewOf(client: Client, audience: Audience, mailing: Mailing) {
  const { total, customers } = recipientsOf(client, audience)
  const texts = textsFor(client, customers, mailing.template, mailing)
  const { credits, funds } = priceOf(texts, mailing.mediaFileIds)
  return {
    textBlastPreviewList: texts.slice(0, previewed).map(({ customer, office, text }) => ({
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
