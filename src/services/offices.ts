import { get, ofClients } from './call'
import type { Office } from './records'

export const getAllOffice = (fields: { clientIds?: string } = ofClients()) =>
  get('getOffices', fields, { data: (reply: { officeList?: Office[] }) => reply.officeList ?? [] })
