import type { Endpoint } from './endpoints'
import { get, post, unconfirmedWarning } from './send'

/** A business's registration with the phone carriers (10DLC). All values are strings. */
export type BrandRegistration = Record<
  | 'brandRelationship'
  | 'ein'
  | 'companyName'
  | 'referenceId'
  | 'entityType'
  | 'city'
  | 'state'
  | 'street'
  | 'postalCode'
  | 'email'
  | 'website'
  | 'displayName'
  | 'mobilePhone'
  | 'phone'
  | 'firstName'
  | 'lastName'
  | 'country'
  | 'einIssuingCountry'
  | 'vertical',
  string
>

/** During sign-in the caller passes the token; later the session's token is used. */
type ByToken = { tokenId?: string }

const inBody = (
  endpoint: Endpoint,
  { tokenId, ...body }: ByToken & Record<string, string | undefined>,
  options: { onceOnly?: string } = {},
) => post(endpoint, {}, { ...options, body, as: tokenId ? { token: tokenId } : 'user', tokenIn: 'body' })

export const getTcrRegistrationStatus = () => get<{ TcrRegistration?: unknown }>('getTcrRegistrationStatus')

export const createBrand = (brand: BrandRegistration & ByToken) =>
  inBody('createBrand', brand, { onceOnly: unconfirmedWarning('registration', 'its status') })

export const send10DLCAuthenticationCode = (fields: ByToken & { phoneNumber: string }) =>
  inBody('send10DLCAuthenticationCode', fields)

export const verify10DLCAuthenticationCode = (fields: ByToken & { phoneNumber: string; authenticationCode: string }) =>
  inBody('verify10DLCAuthenticationCode', fields)
