import { formOf, type LocalFile } from '@/platform/files'
import type { BookingSiteSettings, ListQuery, Named } from './appointments'
import type { Flag, Id, Sparse } from './records'
import { appointmentServer, dataList, recordToEdit, showsReplyMessage, unconfirmedWarning } from './send'

const { get, post, put, del } = appointmentServer

/** A secretary of the booking site. The server sends `providers` either in `settings` or next to it. */
export type Secretory = { id: Id } & Named &
  Sparse<{ email: string; settings: Sparse<{ notifications: Flag; providers: Id[] }>; providers: Id[] }>

export type BookingLink = { id: Id } & Sparse<{
  identifier: string | number
  language: string
  id_services: Id
  id_users_provider: Id
  service_name: string
  booking_link: string
}>

export type ProviderUpdateRequest = {
  id: Id
  display_sequence: string
  settings: { username: string; notifications: boolean; timezone: string; color: string; working_plan: string }
  services: Id[]
  providers: Id[]
}

export type SecretoryUpdateRequest = { secretory_id: Id; notifications: boolean; provider_ids: Id[] }

export type BookingLinkSaveRequest = { id_users_provider: Id; id_services: Id; language: string; identifier: string }

export type ConfirmationTextOverride = Sparse<{ provider_id: Id; service_id: Id; confirmation_text: string }>

export type SettingEntry = { name: string; value: unknown; client_id: Id }

export const updateProvider = (body: ProviderUpdateRequest) => put('getProvider', {}, { body, ...showsReplyMessage })

export const getAllSecretory = (fields: ListQuery) => get('getSecretory', fields, { data: dataList<Secretory> })

export const updateSecretory = (body: SecretoryUpdateRequest) => put('getSecretory', {}, { body, ...showsReplyMessage })

export const getAllLink = (search: string) =>
  get('getLinks', { search }, { data: dataList<BookingLink>, tokenIn: 'header' })

export const addNewLink = (body: BookingLinkSaveRequest) =>
  post('getLinks', {}, { body, ...showsReplyMessage, onceOnly: unconfirmedWarning('link', 'your links') })

export const updateLink = (body: { id: Id } & BookingLinkSaveRequest) =>
  put('getLinks', {}, { body, ...showsReplyMessage })

export const deleteLink = (id: Id) => del('getLinks', {}, { body: { id }, ...showsReplyMessage })

/** If the account has no settings yet, their list is empty or missing. */
export const getApptSetting = () =>
  get('getSetting', {}, { data: recordToEdit<BookingSiteSettings>, tokenIn: 'header', ...showsReplyMessage })

/** Saves only these settings. The others keep their values. */
export const saveApptSetting = (settings: SettingEntry[]) =>
  post('getSetting', {}, { body: { type: 'SETTINGS_SYSTEM', settings }, ...showsReplyMessage })

/** Succeeds when the booking site may send its emails from this address. */
export const getDmarcPolicy = (email: string) => post('dmarcPolicy', {}, { body: { email }, ...showsReplyMessage })

export async function uploadCompanyLogo(logo: LocalFile, clientId: Id) {
  const body = await formOf([['company_logo', logo]])
  body.append('client_id', String(clientId))
  return post('uploadLogo', {}, { body, ...showsReplyMessage })
}
