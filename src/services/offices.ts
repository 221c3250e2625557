import type { Id, Office, Sparse } from './records'
import { get, ofClients, post } from './send'

export const getAllOffice = (fields: { clientIds?: string } = ofClients()) =>
  get('getOffices', fields, { data: (reply: { officeList?: Office[] | null }) => reply.officeList ?? [] })

export type OfficeDetail = { officeId: Id } & Sparse<{
  name: string
  clientId: Id
  /** The id of the record and the office's number, by which an update names it */
  officeIdPk: Id
  key: Id
  address: string
  city: string
  state: string
  zip: string | number
  managerFirstName: string
  managerLastName: string
  managerCellPhoneNumber: string
  officePhoneNumber: string
  /** The number that it texts from */
  mossgatePhoneNumber: string
  securityCode: string | number
  /** By name only */
  customerTags: Sparse<{ tag: string }>[]
}>

export const getAllOfficeDetails = (fields: { clientIds?: string; campaignId?: Id } = ofClients()) =>
  get('getOfficesDetails', fields, { data: (reply: Sparse<{ officeList: OfficeDetail[] }>) => reply.officeList ?? [] })

/** Beside its texts. The server clears the tags of an office that is saved without `tagIds`. */
export type OfficeUpdateRequest = Record<string, Id | undefined> & { officeNumber: Id; officeId: Id; tagIds?: string }

export const updateOffice = (fields: OfficeUpdateRequest) => get('updateOffice', fields)

/** Whether an office's texts go on to its manager's own telephone. It has more members, which go back as they came. */
export type OfficeSetting = { officeId: Id } & Sparse<{ officeName: string; messageForwardingOption: string }>

export type ForwardingOption = { code: string } & Sparse<{ description: string }>

export const DO_NOT_FORWARD = 'DNTFWD'

export const getOfficeSettings = () =>
  get('getOfficeSettings', ofClients(), {
    keepsNestedNulls: true,
    data: (reply: Sparse<{ officeSettings: OfficeSetting[] }>) => reply.officeSettings ?? [],
  })

export const getMessageForwardingOptions = () =>
  get('getMessageForwardingOptions', ofClients(), {
    data: (reply: Sparse<{ messageForwardingOptionsList: ForwardingOption[] }>) =>
      reply.messageForwardingOptionsList ?? [],
  })

/** Replaces the settings of these offices, and of no other. */
export const updateOfficeSetting = (settings: OfficeSetting[]) =>
  post('updateOfficeSetting', { officeSetting: JSON.stringify(settings), ...ofClients() })
