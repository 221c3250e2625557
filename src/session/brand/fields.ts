import { strings } from '@/app/strings'
import { isEmail } from '@/app/stringUtils'
import { type Choice, toQuery } from '@/app/widgets/choices'
import type { Problem } from '@/frames/form'
import type { FieldRow } from '@/frames/FormFields'
import type { BrandRegistration } from '@/services/brand'
import { country as countries, industry, states } from './lists'

/** A company with a tax number (EIN), or a sole proprietor without one. */
export type BrandKind = 'company' | 'owner'

/** A field of the form. Fields are required unless `star` is false. */
type BrandField = FieldRow<BrandRegistration>

const entityTypes: Choice[] = [
  { id: 'PRIVATE_PROFIT', title: 'Private Profilt' },
  { id: 'NON_PROFIT', title: 'Non Profilt' },
  { id: 'GOVERNMENT', title: 'Government' },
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
  name: 'phone',
  label: `${strings.Business} ${strings.Phone}`,
  kind: 'digits',
  maxLength: 10,
  autoComplete: 'tel',
}
const displayName: BrandField = { name: 'displayName', label: strings.DBABrandName }

const company: BrandField[] = [
  { name: 'entityType', label: strings.EntityType, choices: entityTypes, placeholder: 'Select Entity Type' },
  businessPhone,
  {
    name: 'ein',
    label: strings.EINNumber,
    kind: 'digits',
    maxLength: 10,
    format: (typed, before) => withDash(before, typed),
  },
  {
    name: 'einIssuingCountry',
    label: strings.EINIssuingCountry,
    choices: countries,
    placeholder: 'Select EIN Issuing Country',
  },
  { name: 'companyName', label: strings.LegalCompanyName, autoComplete: 'organization' },
  displayName,
]

const owner: BrandField[] = [
  businessPhone,
  { name: 'firstName', label: strings.OwnersFirstName, kind: 'name', autoComplete: 'given-name' },
  { name: 'lastName', label: strings.OwnersLastName, kind: 'name', autoComplete: 'family-name' },
  displayName,
  {
    name: 'mobilePhone',
    label: `${strings.MobilePhone} (${strings.VerifiedInNextStep})`,
    placeholder: strings.MobilePhone,
    kind: 'digits',
    maxLength: 10,
    autoComplete: 'tel',
  },
]

const inUnitedStates: BrandField = {
  name: 'state',
  label: strings.State,
  choices: states,
  placeholder: 'Select State',
}
const elsewhere: BrandField = { name: 'state', label: strings.State }

const addressWith = (state: BrandField, onOtherCountry?: () => void): BrandField[] => [
  {
    name: 'country',
    label: strings.Country,
    choices: countries,
    placeholder: 'Select Country',
    onChanged: onOtherCountry,
  },
  state,
  { name: 'street', label: strings.Street, autoComplete: 'street-address' },
  { name: 'city', label: strings.City },
  { name: 'postalCode', label: strings.PostalCode, autoComplete: 'postal-code' },
  { name: 'email', label: strings.Email, kind: 'email' },
  { name: 'website', label: strings.Website, kind: 'url', star: false },
  {
    name: 'vertical',
    label: strings.IndustryVertical,
    choices: industry,
    placeholder: 'Select Industry',
  },
]

/** The fields in the order in which they are shown and validated. */
export const fieldsOf = (kind: BrandKind, country: string, onOtherCountry?: () => void): BrandField[] =>
  [
    ...(kind === 'company' ? company : owner),
    ...addressWith(country === 'US' ? inUnitedStates : elsewhere, onOtherCountry),
  ].map((row) => ({ star: true, ...row }))

/** Adds the dash of a tax number after two digits, but not when the user has just deleted it. It may be typed too. */
export const withDash = (old: string, text: string) =>
  old.length === 1 && text.length === 2 ? `${text}-` : text.replace('--', '-')

/** The error messages for fields without a choice, and for an invalid email address. */
const missing: Partial<BrandRegistration> = {
  einIssuingCountry: 'Please select EIN issuing country.',
  country: 'Please select country.',
  state: 'Please select state.',
  email: 'Please enter valid email.',
  vertical: 'Please select industry.',
}

/** Returns the form's first problem. All empty text fields are reported together, other fields one at a time. */
export function problemOf(kind: BrandKind, form: BrandRegistration): Problem<BrandRegistration> | undefined {
  const rows = fieldsOf(kind, form.country)
  const empty = rows.filter((row) => !('choices' in row) && row.star && !form[row.name].trim())
  if (empty.length > 0) {
    const marked = rows.filter((row) => row.star && !form[row.name].trim())
    return { message: strings.PleaseFillRequiredFields, fields: marked.map(({ name }) => name) }
  }

  const wrong = rows.find((row) =>
    row.name === 'email'
      ? !isEmail(form.email)
      : 'choices' in row && !toQuery(row.choices).data?.some(({ id }) => id === form[row.name]),
  )
  return wrong && { message: missing[wrong.name] ?? '', fields: [wrong.name] }
}

/**
 * Converts the form to the registration that is sent: the tax number without its dash, and for owners the country also
 * as the one that issued it.
 */
export const toRegistration = (kind: BrandKind, form: BrandRegistration): BrandRegistration =>
  kind === 'company' ? { ...form, ein: form.ein.replace('-', '') } : { ...form, einIssuingCountry: form.country }
