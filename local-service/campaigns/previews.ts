import { libraryFiles } from '../content/library'
import { fillPlaceholders } from '../content/placeholders'
import { isRecord, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import type { Client, Customer, Office } from '../core/state'
import { clientFor } from './campaigns'
import { campaignWith, catalogue, three, type Code, type Content } from './catalogue'
import { recordOf, rowsIn } from './records'

/** Somebody who would get the campaign, and the office that would send it. */
type Reader = { client: Client; customer: Customer; office: Office; origin: string }

function readerAt(place: number, client: Client, origin: string): Reader | undefined {
  const customers = [...client.customers.values()].filter(({ name, members }) => name && !members)
  const [customer, office] = [customers[place % customers.length], client.offices[place % client.offices.length]]
  return customer && office && { client, customer, office, origin }
}

function filled(text: unknown, { client, customer, office }: Reader, row: Content = {}) {
  const [type] = [row.ENGAGEMENT_DETAILS].flat().filter(isRecord)
  return fillPlaceholders(String(text ?? ''), { client, customer, officeId: office.id })
    .replaceAll('<ENGAGEMENT_NAME>', String(type?.engagementName ?? '').toLowerCase())
    .replaceAll('<ENGAGEMENT_DUE_DATE>', 'April 15')
}

const files = (ids: unknown, { origin }: Reader) =>
  libraryFiles(String(ids ?? '')).map(({ id, path }) => ({ mediaFileId: id, mediaFileUrl: `${origin}${path}` }))

/** A row as it is stored, with its texts filled in. A preview calls a template TEXT. */
const filledRow = (row: Content, reader: Reader): Content => ({
  ...Object.fromEntries(
    Object.entries(row).map(([name, value]) =>
      /(text|template)$/i.test(name)
        ? [name.replace('MESSAGE_TEMPLATE', 'TEXT'), filled(value, reader, row)]
        : [name, value],
    ),
  ),
  ...(row.TAG_ID !== undefined && {
    TAG_DETAILS: reader.client.tags
      .filter(({ id }) => String(row.TAG_ID).split(',').includes(String(id)))
      .map(({ name, color }) => ({ tag: name, colorCode: color })),
  }),
})

const officeOf = ({ office }: Reader) => ({ officeId: office.id, office: { officeId: office.id, name: office.name } })

const numbered = (fields: (n: number) => Content): Content => Object.assign({}, ...three.map(fields))

type Pages = {
  codes: Code[]
  /** The name of the reply's list */
  list: string
  /** What each page is made of; the whole record for three customers, unless told. */
  sources?: (record: Content) => Content[]
  page: (source: Content, reader: Reader) => Content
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
          const reader = readerAt(place, client, origin)
          return reader ? { customerName: reader.customer.name, ...page(source, reader) } : []
        }),
      }
    },
  })

const taxSeason = (path: string, code: Code, list: string) =>
  preview(path, {
    codes: [code],
    list,
    page: (record, reader) => ({
      ...officeOf(reader),
      ...numbered((n) => ({
        [`reminder${n}ZemText`]: filled(record[`reminder${n}ZemText`], reader),
        [`reminder${n}NonZemText`]: filled(record[`reminder${n}NonZemText`], reader),
        [`preview${n}ZemMediaFiles`]: files(record[`zemReminder${n}MediaFileId`], reader),
        [`preview${n}NonZemMediaFiles`]: files(record[`nonZemReminder${n}MediaFileId`], reader),
      })),
    }),
  })

export const previewEndpoints = [
  preview('getBirthdayListPreviews', {
    codes: ['BG'],
    list: 'greetingPreview',
    page: (record, reader) => ({
      officeID: reader.office.id,
      textBody: filled(record.greeting_temp, reader),
      previewMediaFiles: files(record.mediaFileIds, reader),
    }),
  }),

  preview('generic/previewCampaign', {
    codes: catalogue.filter(({ family }) => family === 'generic').map(({ code }) => code),
    list: 'data',
    page: (record, reader) => ({
      ...officeOf(reader),
      messageDetails: rowsIn(record.messageDetails).map((row) => filledRow(row, reader)),
    }),
  }),

  preview('getCampaignPreview', {
    codes: ['AR', 'MA', 'CAF'],
    list: 'campaignPreviews',
    sources: (record) =>
      rowsIn(
        record.appointmentReminderServices ?? record.missedAppointmentService ?? record.appointmentServicesFollowUp,
      ),
    page: (row, reader) => ({
      ...officeOf(reader),
      ...numbered((n) =>
        'followUp1Text' in row
          ? {
              [`followUp${n}Text`]: filled(row[`followUp${n}Text`], reader),
              [`previewFollowUp${n}MediaFileIds`]: files(row[`followUp${n}MediaFileIds`], reader),
            }
          : {
              [`reminder${n}Text`]: filled(row[`reminder${n}Text`], reader),
              [`preview${n}MediaFiles`]: files(row[`reminder${n}MediaFileIds`], reader),
            },
      ),
    }),
  }),

  taxSeason('getPYClientReminderPreview', 'PY', 'pyclientReminderPreview'),
  taxSeason('getDOVCodePreview', 'RR', 'dovcodePreview'),
  taxSeason('getOnHoldClientReminderPreview', 'OH', 'onHoldClientReminderPreview'),
  taxSeason('getNRCOfferPreview', 'NRC', 'nrcofferPreview'),
]
