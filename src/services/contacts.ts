import type { ContactRecord, Sparse } from './records'
import { get } from './send'

/** The first contacts whose name or number fits; an empty key fits all. */
export const getAllContacts = (searchKey: string) =>
  get(
    'searchContacts',
    { searchKey, pageNum: '1', pageSize: '50' },
    { data: (reply: Sparse<{ data: Sparse<{ contacts: ContactRecord[] }> }>) => reply.data?.contacts ?? [] },
  )
