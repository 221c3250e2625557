import { personOf } from '../conversations/groups'
import { tagOfCustomer } from '../conversations/records'
import { optional, text, tokenId, whole } from '../core/fields'
import { endpoint } from '../core/http'
import type { Customer } from '../core/state'

export const searchEndpoints = [
  endpoint('GET mossgate/searchContacts.json', {
    query: { tokenId, searchKey: optional(text), pageNum: whole, pageSize: whole },
    answer({ query: { searchKey = '', pageNum, pageSize }, clients, user }) {
      const found = clients.flatMap((client) =>
        [...client.customers.values()]
          .filter((customer) => customer.name && !customer.members && fits(customer, searchKey.trim()))
          .map((customer) => ({
            id: Number(digitsOf(customer.phone).slice(-7)),
            ...personOf(customer),
            tags: customer.tags.map(tagOfCustomer),
            officeId: customer.messages.at(-1)?.officeId ?? client.offices[0]?.id,
            ...(user.isSupport && { clientId: client.id, clientName: client.company }),
          })),
      )
      found.sort((a, b) => a.firstName.localeCompare(b.firstName))
      return { data: { contacts: found.slice((pageNum - 1) * pageSize, pageNum * pageSize) } }
    },
  }),
]

const digitsOf = (number: string) => number.replace(/\D/g, '')

const fits = ({ name, phone }: Customer, key: string) =>
  /^[\d\s()+.-]+$/.test(key) ? digitsOf(phone).includes(digitsOf(key)) : name.toLowerCase().includes(key.toLowerCase())
