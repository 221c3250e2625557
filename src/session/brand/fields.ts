import type { TextInputProps } from 'react-native'
import { strings } from '@/app/strings'
import { isEmail } from '@/app/stringUtils'
import type { FieldKind } from '@/app/widgets/Fields'
import type { BrandRegistration } from '@/services/brand'
import { country as countries, industry, states, type Choice } from './lists'

/** A business with a tax number (EIN), or a person in business without one. */
export type BrandKind = 'company' | 'owner'

export type BrandField = {
  field: keyof BrandRegistration
  label: string
  hint?: string
  kind?: FieldKind
  maxLength?: number
  autoComplete?: TextInputProps['autoComplete']
  isOptional?: boolean
  /** What can be chosen, and how the form asks for it */
  list?: Choice[]
  prompt?: string
  isValid?: (text: string) => boolean
  /** Said when nothing is chosen or the text isn't valid */
  missing?: string
}

const entityTypes: Choice[] = [
  { value: 'PRIVATE_PROFIT', title: 'Private Profilt' },
  { value: 'NON_PROFIT', title: 'Non Profilt' },
  { value: 'GOVERNMENT', title: 'Government' },
]

const blank: BrandRegistration = {
  brandRelationship: '',
  ein: '',
  companyName: '',
  referenceId: '59',
  entityType: '',
  city: '',
  state: '',
  street: '',
  postalCode: '',
  email: '',
  website: '',
  displayName: '',
  mobilePhone: '',
  phone: '',
  firstName: '',
  lastName: '',
  country: '',
  einIssuingCountry: '',
  vertical: '',
}

export const emptyForm = (kind: BrandKind, ein = ''): BrandRegistration =>
  kind === 'company' ? { ...blank, ein, entityType: 'PRIVATE_PROFIT' } : { ...blank, entityType: 'SOLE_PROPRIETOR' }

const businessPhone: BrandField = {
  field: 'phone',
  label: `${strings.Business} ${strings.Phone}`,
  kind: 'digits',
  maxLength: 10,
  autoComplete: 'tel',
}
const displayName: BrandField = { field: 'displayName', label: strings.DBABrandName }

const company: BrandField[] = [
  { field: 'entityType', label: strings.EntityType, list: entityTypes, prompt: 'Select Entity Type' },
  businessPhone,
  { field: 'ein', label: strings.EINNumber, kind: 'digits', maxLength: 10 },
  {
    field: 'einIssuingCountry',
    label: strings.EINIssuingCountry,
    list: countries,
    prompt: 'Select EIN Issuing Country',
    missing: 'Please select EIN issuing country.',
  },
  { field: 'companyName', label: strings.LegalCompanyName, autoComplete: 'organization' },
  displayName,
]

const owner: BrandField[] = [
  businessPhone,
  { field: 'firstName', label: strings.OwnersFirstName, kind: 'name', autoComplete: 'given-name' },
  { field: 'lastName', label: strings.OwnersLastName, kind: 'name', autoComplete: 'family-name' },
  displayName,
  {
    field: 'mobilePhone',
    label: `${strings.MobilePhone} (${strings.VerifiedInNextStep})`,
    hint: strings.MobilePhone,
    kind: 'digits',
    maxLength: 10,
    autoComplete: 'tel',
  },
]

const inUnitedStates: BrandField = {
  field: 'state',
  label: strings.State,
  list: states,
  prompt: 'Select State',
  missing: 'Please select state.',
}
const elsewhere: BrandField = { field: 'state', label: strings.State }

const addressWith = (state: BrandField): BrandField[] => [
  {
    field: 'country',
    label: strings.Country,
    list: countries,
    prompt: 'Select Country',
    missing: 'Please select country.',
  },
  state,
  { field: 'street', label: strings.Street, autoComplete: 'street-address' },
  { field: 'city', label: strings.City },
  { field: 'postalCode', label: strings.PostalCode, autoComplete: 'postal-code' },
  { field: 'email', label: strings.Email, kind: 'email', isValid: isEmail, missing: 'Please enter valid email.' },
  { field: 'website', label: strings.Website, kind: 'url', isOptional: true },
  {
    field: 'vertical',
    label: strings.IndustryVertical,
    list: industry,
    prompt: 'Select Industry',
    missing: 'Please select industry.',
  },
]

const addresses = { american: addressWith(inUnitedStates), foreign: addressWith(elsewhere) }

/** The fields in the order in which they are shown and checked. */
export const fieldsOf = (kind: BrandKind, { country }: BrandRegistration) => [
  ...(kind === 'company' ? company : owner),
  ...(country === 'US' ? addresses.american : addresses.foreign),
]

/** "12" becomes "12-" while it is typed, but not when the dash was just deleted. */
export const withDash = (old: string, text: string) => (old.length === 1 && text.length === 2 ? `${text}-` : text)

export function change(form: BrandRegistration, field: keyof BrandRegistration, text: string): BrandRegistration {
  if (field === 'country' && text !== form.country) return { ...form, country: text, state: '' }
  return { ...form, [field]: field === 'ein' ? withDash(form.ein, text) : text }
}

export type Problem = { message: string; fields: [keyof BrandRegistration, ...(keyof BrandRegistration)[]] }

/** What keeps the form from being sent: all empty texts together, then one field after the other. */
export function problemOf(kind: BrandKind, form: BrandRegistration): Problem | undefined {
  const fields = fieldsOf(kind, form)
  const isEmpty = ({ field, list, isOptional }: BrandField) => !list && !isOptional && !form[field].trim()
  const [first, ...others] = fields.filter(isEmpty).map(({ field }) => field)
  if (first) return { message: strings.PleaseFillRequiredFields, fields: [first, ...others] }

  const wrong = fields.find(({ field, list, isValid = () => true }) =>
    list ? !list.some(({ value }) => value === form[field]) : !isValid(form[field]),
  )
  return wrong && { message: wrong.missing ?? '', fields: [wrong.field] }
}

/** What is filed: a tax number goes without its dash, an owner's country counts as the one that issues it. */
export const toRegistration = (kind: BrandKind, form: BrandRegistration): BrandRegistration =>
  kind === 'company' ? { ...form, ein: form.ein.replace('-', '') } : { ...form, einIssuingCountry: form.country }
