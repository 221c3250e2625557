import { isSameId } from '@/app/values'
import { check, type Check } from '@/frames/form'
import type { ContactSaveBody } from '@/services/contacts'
import type { CustomFieldSchema } from '@/services/customFields'
import type { ContactRecord, CustomerTag, Office } from '@/services/records'

export const toValues = (contact: ContactRecord) => ({
  contactFirstName: contact.firstName ?? '',
  contactLastName: contact.lastName ?? '',
  phoneMobile: contact.mobile ?? '',
  phoneHome: contact.homePhone ?? '',
  phoneWork: contact.workPhone ?? '',
  phoneAlternate: contact.altPhone ?? '',
  email: contact.email ?? '',
  notes: contact.notes ?? '',
  officeId: String(contact.officeId || ''),
  tags: (contact.tags ?? []).map(({ tagId }) => String(tagId)) as readonly string[],
  customFields: contact.customFields ?? {},
})

export type ContactValues = ReturnType<typeof toValues>

const isLongEnough = (number: string) => number.replace(/^0+/, '').length >= 10

const optionalPhone = (name: 'phoneHome' | 'phoneWork' | 'phoneAlternate', word: string) =>
  check<ContactValues>(
    name,
    `Please enter valid ${word} phone.`,
    (values) => values[name].trim() === '' || isLongEnough(values[name]),
  )

export const validateContact: Check<ContactValues>[] = [
  check(
    'phoneMobile',
    'Please enter valid mobile phone.',
    ({ phoneMobile }) => phoneMobile.trim() !== '' && isLongEnough(phoneMobile),
  ),
  optionalPhone('phoneHome', 'home'),
  optionalPhone('phoneWork', 'work'),
  optionalPhone('phoneAlternate', 'alternate'),
]

/** Each is missing while it loads, and when it has failed. */
export type SideLists = { tags?: CustomerTag[]; offices?: Office[]; schema?: CustomFieldSchema }

/** The chosen tags in the order of the account's list; those of the contact that the list lacks stay, behind them. */
function chosenTags({ tags: ids }: ContactValues, before: ContactRecord, listed: CustomerTag[] = []) {
  const all = listed.map(({ id, tagName, colorCode }) => ({ tagId: id, tagName, colorCode }))
  const unlisted = (before.tags ?? []).filter(({ tagId }) => !listed.some(({ id }) => isSameId(id, tagId)))
  const known = [...all, ...unlisted].filter(({ tagId }) => ids.includes(String(tagId)))
  const forgotten = ids.filter((id) => !known.some(({ tagId }) => isSameId(id, tagId)))
  return [...known, ...forgotten.map((tagId) => ({ tagId }))]
}

/** The fields of the account's schema, and those that only the contact has: their values go back as they came. */
export const customFieldNames = (schema: CustomFieldSchema = {}, values: ContactRecord['customFields']) => [
  ...new Set([...Object.keys(schema), ...Object.keys(values ?? {})]),
]

/** Texts go as they were typed, ids in the form in which the server gave them. */
export function toSaveBody(values: ContactValues, before: ContactRecord, lists: SideLists): ContactSaveBody {
  const { officeId, customFields } = values
  const unset = before.customFields ? undefined : ''
  const valueOf = (name: string) => (Object.hasOwn(customFields, name) ? customFields[name] : unset)
  const office = [...(lists.offices ?? []), before].find((each) => isSameId(each.officeId, officeId))
  return {
    ...values,
    officeId: office?.officeId ?? officeId,
    tags: chosenTags(values, before, lists.tags).map(({ tagId }) => tagId),
    customFields: Object.fromEntries(customFieldNames(lists.schema, customFields).map((name) => [name, valueOf(name)])),
  }
}

/** A new contact without any custom value names no field at all. */
export const withoutEmptyFields = (body: ContactSaveBody): ContactSaveBody =>
  Object.values(body.customFields).some(Boolean) ? body : { ...body, customFields: {} }

/** The contact as it stands after its save, as far as the app can tell by itself. */
export const toRecord = (values: ContactValues, before: ContactRecord, lists: SideLists): ContactRecord => ({
  ...before,
  firstName: values.contactFirstName,
  lastName: values.contactLastName,
  mobile: values.phoneMobile,
  homePhone: values.phoneHome,
  workPhone: values.phoneWork,
  altPhone: values.phoneAlternate,
  email: values.email,
  notes: values.notes,
  officeId: values.officeId,
  tags: chosenTags(values, before, lists.tags),
  customFields: values.customFields,
})
