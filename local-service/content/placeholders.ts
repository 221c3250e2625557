import { tokenId } from '../core/fields'
import { endpoint } from '../core/http'
import type { Client, Customer, Office } from '../core/state'

type Known = { client: Client; name: string[]; manager: string[]; phone?: string; office?: Office }

const placeholders: Record<string, (known: Known) => string | undefined> = {
  '<FIRST_NAME>': ({ name }) => name[0],
  '<LAST_NAME>': ({ name }) => name.slice(1).join(' '),
  '<MOBILE>': ({ phone }) => phone,
  '<COMPANY_NAME>': ({ client }) => client.company,
  '<OFFICE_NAME>': ({ office }) => office?.name,
  '<OFFICE_PHONE>': ({ office }) => office?.phone,
  '<MANAGER_FIRST_NAME>': ({ manager }) => manager.at(-2),
  '<MANAGER_LAST_NAME>': ({ manager }) => manager.at(-1),
}

type Recipient = { client: Client; customer?: Pick<Customer, 'name' | 'phone'>; officeId?: number | string | null }

/** Replaces the placeholders in a message for one customer. Missing values become empty, unknown placeholders stay. */
export function fillPlaceholders(text: string, { client, customer, officeId }: Recipient) {
  const known = {
    client,
    name: customer?.name.trim().split(/\s+/) ?? [],
    manager: client.owner.split(' '),
    phone: customer?.phone,
    office: client.offices.find(({ id }) => id === Number(officeId)) ?? client.offices[0],
  }
  return text.replace(/<[A-Z_]+>/g, (token) => (token in placeholders ? (placeholders[token]?.(known) ?? '') : token))
}

export const placeholderEndpoints = [
  endpoint('GET mossgate/getPlaceholderFieldsForContactList.json', {
    query: { tokenId },
    answer: () => ({ placeHolders: Object.keys(placeholders) }),
  }),
]
