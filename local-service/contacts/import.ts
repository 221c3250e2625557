import Papa from 'papaparse'
import { flag, ids, idsIn, oneOf, optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import { pushTo } from '../core/live'
import { Refusal, WrongRequest } from '../core/refusals'
import { accountOf, customerOf, phoneText, type Client, type Tag } from '../core/state'
import { cardOf, checkOffice, isContact, namesOf, rename, tagsNamed } from './cards'

const columns = ['phone', 'first_name', 'last_name', 'phone_home', 'phone_work', 'phone_alternate']

/** How long an import takes. The server runs it in the background and pushes the result. */
const queuedMs = 1000

interface Job {
  client: Client
  mode: 'ADD' | 'UPDATE' | 'BOTH'
  takesEmpty: boolean
  tags: Tag[]
  officeId?: number
}

export const importEndpoints = [
  endpoint('POST mossgate/uploadContacts.json', {
    query: {
      tokenId,
      tagIds: optional(ids),
      displayFileName: text,
      operationMode: oneOf('ADD', 'UPDATE', 'BOTH'),
      updateWithEmptyValues: oneOf('0', '1'),
      checkSpeedToLeadWarning: flag,
      officeId: optional(whole),
    },
    files: /^file$/,
    async answer({ query, files: [file, ...more], clients }) {
      if (!file || more.length || !file.type.startsWith('text/csv'))
        throw new WrongRequest('The form must have one part: a file of the type text/csv.')
      const { data, errors } = Papa.parse<string[]>(await file.text(), { delimiter: ',', skipEmptyLines: true })
      const [header, ...lines] = data
      if (errors.length || String(header) !== String(columns) || lines.some(({ length }) => length !== columns.length))
        throw new Refusal('This file can’t be read as a list of contacts.')

      const { officeId, operationMode: mode } = query
      const client = clients.find(({ offices }) => offices.some(({ id }) => id === officeId)) ?? accountOf(clients)
      checkOffice(client, officeId)
      const tags = tagsNamed(client, idsIn(query.tagIds))
      const job = { client, mode, tags, officeId, takesEmpty: query.updateWithEmptyValues === '1' }
      setTimeout(() => pushTo(client, { contactFileName: file.name, ...run(job, lines) }), queuedMs).unref()
      return {}
    },
  }),
]

function run(job: Job, lines: string[][]) {
  const counts = { totalRecords: lines.length, addedRecords: 0, updatedRecords: 0, skippedRecords: 0 }
  for (const line of lines) counts[importLine(job, line)] += 1
  return counts
}

function importLine({ client, mode, takesEmpty, tags, officeId }: Job, line: string[]) {
  const [phone = '', first = '', last = '', home = '', work = '', alternate = ''] = line.map((value) => value.trim())
  if (!/^\d{10,}$/.test(phone)) return 'skippedRecords'
  const customer = customerOf(client, phone)
  const isKnown = isContact(client, customer)
  if (mode === (isKnown ? 'ADD' : 'UPDATE')) return 'skippedRecords'

  const card = cardOf(client, customer)
  const contact = { client, customer, card }
  const taken = (value: string, before = '') => (value || takesEmpty ? value : before)
  const { firstName, lastName } = namesOf(contact)
  rename(contact, taken(first, firstName), taken(last, lastName))
  card.homePhone = taken(phoneText(home), card.homePhone)
  card.workPhone = taken(phoneText(work), card.workPhone)
  card.altPhone = taken(phoneText(alternate), card.altPhone)
  card.officeId = officeId ?? (isKnown ? card.officeId : null)
  customer.tags = [...new Set([...customer.tags, ...tags])]
  return isKnown ? 'updatedRecords' : 'addedRecords'
}
