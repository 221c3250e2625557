import { libraryFiles } from '../content/library'
import { fillPlaceholders } from '../content/placeholders'
import { isRecord, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import type { Client, Customer, Office } from '../core/state'
import { clientFor } from './campaigns'
import { campaignWith, catalogue, three, type Code, type Content } from './catalogue'
import { recordOf, rowsIn } from './records'

/** A customer in a preview, and the office that would send them the campaign */
type Recipient = { client: Client; customer: Customer; office: Office; origin: string }

function recipientAt(place: number, client: Client, origin: string): Recipient | undefined {
  const customers = [...client.customers.values()].filter(({ name, members }) => name && !members)
  const [customer, office] = [customers[place % customers.length], client.offices[place % client.offices.length]]
  return customer && office && { client, customer, office, origin }
}

function filled(text: unknown, { client, customer, office }: Recipient, row: Content = {}) {
  const [type] = [row.ENGAGEMENT_DETAILS].flat().filter(isRecord)
  return fillPlaceholders(String(text ?? ''), { client, customer, officeId: office.id })
    .replaceAll('<ENGAGEMENT_NAME>', String(type?.engagementName ?? '').toLowerCase())
    .replaceAll('<ENGAGEMENT_DUE_DATE>', 'April 15')
}

const files = (ids: unknown, { origin }: Recipient) =>
  libraryFiles(String(ids ?? '')).map(({ id, path }) => ({ mediaFileId: id, mediaFileUrl: `${origin}${path}` }))

/** Fills in the placeholders of a row's messages. Previews call a message TEXT, saved rows MESSAGE_TEMPLATE. */
const filledRow = (row: Content, recipient: Recipient): Content => ({
  ...Object.fromEntries(
    Object.entries(row).map(([name, value]) =>
      /(text|template)$/i.test(name)
        ? [name.replace('MESSAGE_TEMPLATE', 'TEXT'), filled(value, recipient, row)]
        : [name, value],
    ),
  ),
  ...(row.TAG_ID !== undefined && {
    TAG_DETAILS: recipient.client.tags
      .filter(({ id }) => String(row.TAG_ID).split(',').includes(String(id)))
      .map(({ name, color }) => ({ tag: name, colorCode: color })),
  }),
})

const officeOf = ({ office }: Recipient) => ({
  officeId: office.id,
  office: { officeId: office.id, name: office.name },
})

const numbered = (fields: (n: number) => Content): Content => Object.assign({}, ...three.map(fields))

type Pages = {
  codes: Code[]
  /** The name of the list in the reply */
  list: string
  /** Splits a campaign into the parts that get a page each. By default, three pages show the whole campaign. */
  sources?: (record: Content) => Content[]
  page: (source: Content, recipient: Recipient) => Content
}

const preview = (path: string, { codes, list, sources = (record) => three.map(() => record), page }: Pages) =>
  endpoint(`GET mossgate/${path}.json`, {
    query: { tokenId, campaignId: whole },
    answer({ query, clients, origin }) {
      const client = clientFor(clients)
      const record = recordOf(
        client,
        campaignWith(query.campaignId, ({ code }) => codes.includes(code)),
      )
      return {
        [list]: sources(record).flatMap((source, place) => {
          const recipient = recipientAt(place, client, origin)
          return recipient ? { customerName: recipient.customer.name, ...page(source, recipient) } : []
        }),
      }
    },
  })

const taxSeason = (path: string, code: Code, list: string) =>
  preview(path, {
    codes: [code],
    list,
    page: (record, recipient) => ({
      ...officeOf(recipient),
      ...numbered((n) => ({
        [`reminder${n}ZemText`]: filled(record[`reminder${n}ZemText`], recipient),
        [`reminder${n}NonZemText`]: filled(record[`reminder${n}NonZemText`], recipient),
        [`preview${n}ZemMediaFiles`]: files(record[`zemReminder${n}MediaFileId`], recipient),
        [`preview${n}NonZemMediaFiles`]: files(record[`nonZemReminder${n}MediaFileId`], recipient),
      })),
    }),
  })

export const previewEndpoints = [
  preview('getBirthdayListPreviews', {
    codes: ['BG'],
    list: 'greetingPreview',
    page: (record, recipient) => ({
      officeID: recipient.office.id,
      textBody: filled(record.greeting_temp, recipient),
      previewMediaFiles: files(record.mediaFileIds, recipient),
    }),
  }),

  preview('generic/previewCampaign', {
    codes: catalogue.filter(({ family }) => family === 'generic').map(({ code }) => code),
    list: 'data',
    page: (record, recipient) => ({
      ...officeOf(recipient),
      messageDetails: rowsIn(record.messageDetails).map((row) => filledRow(row, recipient)),
    }),
  }),

  preview('getCampaignPreview', {
    codes: ['AR', 'MA', 'CAF'],
    list: 'campaignPreviews',
    sources: (record) =>
      rowsIn(
        record.appointmentReminderServices ?? record.missedAppointmentService ?? record.appointmentServicesFollowUp,
      ),
    page: (row, recipient) => ({
      ...officeOf(recipient),
      ...numbered((n) =>
        'followUp1Text' in row
          ? {
              [`followUp${n}Text`]: filled(row[`followUp${n}Text`], recipient),
              [`previewFollowUp${n}MediaFileIds`]: files(row[`followUp${n}MediaFileIds`], recipient),
            }
          : {
              [`reminder${n}Text`]: filled(row[`reminder${n}Text`], recipient),
              [`preview${n}MediaFiles`]: files(row[`reminder${n}MediaFileIds`], recipient),
            },
      ),
    }),
  }),

  taxSeason('getPYClientReminderPreview', 'PY', 'pyclientReminderPreview'),
  taxSeason('getDOVCodePreview', 'RR', 'dovcodePreview'),
  taxSeason('getOnHoldClientReminderPreview', 'OH', 'onHoldClientReminderPreview'),
  taxSeason('getNRCOfferPreview', 'NRC', 'nrcofferPreview'),
]
