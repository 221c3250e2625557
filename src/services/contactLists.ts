import type { Id, Sparse } from './records'
import { get, ofClients } from './send'

/** A list of contacts on the server. Requests refer to it by its `shortName`. */
export type ContactList = { shortName: string } & Sparse<{ id: Id; name: string; displayName: string }>

export const getAllContactLists = (fields: { clientIds?: string } = ofClients()) =>
  get('getAllContactLists', fields, {
    data: (reply: { contactLists?: ContactList[] | null }) => reply.contactLists ?? [],
  })
