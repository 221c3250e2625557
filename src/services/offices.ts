import type { Id, Office, Sparse } from './records'
import { get, ofClients } from './send'

export const getAllOffice = (fields: { clientIds?: string } = ofClients()) =>
  get('getOffices', fields, { data: (reply: { officeList?: Office[] | null }) => reply.officeList ?? [] })

export type OfficeDetail = { officeId: Id } & Sparse<{
  name: string
  clientId: Id
  managerFirstName: string
  managerLastName: string
  officePhoneNumber: string
}>

export const getAllOfficeDetails = (fields: { clientIds?: string; campaignId?: Id } = ofClients()) =>
  get('getOfficesDetails', fields, { data: (reply: Sparse<{ officeList: OfficeDetail[] }>) => reply.officeList ?? [] })
