import type { Office } from './records'
import { get, ofClients } from './send'

export const getAllOffice = (fields: { clientIds?: string } = ofClients()) =>
  get('getOffices', fields, { data: (reply: { officeList?: Office[] | null }) => reply.officeList ?? [] })
