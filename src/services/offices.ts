import type { Id, Office, Sparse } from './records'
import { get, ofClients, post } from './send'

export const getAllOffice = (fields: { clientIds?: string } = ofClients()) =>
  get('getOffices', fields, { data: (reply: { officeList?: Office[] | null }) => reply.officeList ?? [] })

export type OfficeDetail = { officeId: Id } & Sparse<{
  name: string
  clientId: Id
  /** The record's id and the office's number. An update needs both. */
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
  /** The phone number that the office texts from */
  mossgatePhoneNumber: string
  securityCode: string | number
  /** The server sends only the names of the tags. */
  customerTags: Sparse<{ tag: string }>[]
}>

export const getAllOfficeDetails = (fields: { clientIds?: string; campaignId?: Id } = ofClients()) =>
  get('getOfficesDetails', fields, { data: (reply: Sparse<{ officeList: OfficeDetail[] }>) => reply.officeList ?? [] })

/** The office's text fields, and these. If `tagIds` is missing, the server removes all tags from the office. */
export type OfficeUpdateRequest = Record<string, Id | undefined> & { officeNumber: Id; officeId: Id; tagIds?: string }

export const updateOffice = (fields: OfficeUpdateRequest) => get('updateOffice', fields)

/**
 * Whether texts to an office are forwarded to its manager's phone. The server sends further fields, and expects them
 * back unchanged.
 */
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

/** Replaces the settings of these offices only. */
export const updateOfficeSetting = (settings: OfficeSetting[]) =>
  post('updateOfficeSetting', { officeSetting: JSON.stringify(settings), ...ofClients() })
