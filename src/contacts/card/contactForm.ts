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

/** The lists that the form offers. Each is undefined while it is loading and after it has failed to load. */
export type SideLists = { tags?: CustomerTag[]; offices?: Office[]; schema?: CustomFieldSchema }

/**
 * Returns the chosen tags in the order of the account's tag list. Tags that aren't in that list are kept at the end.
 */
function chosenTags({ tags: ids }: ContactValues, before: ContactRecord, listed: CustomerTag[] = []) {
  const all = listed.map(({ id, tagName, colorCode }) => ({ tagId: id, tagName, colorCode }))
  const unlisted = (before.tags ?? []).filter(({ tagId }) => !listed.some(({ id }) => isSameId(id, tagId)))
  const known = [...all, ...unlisted].filter(({ tagId }) => ids.includes(String(tagId)))
  const unknownIds = ids.filter((id) => !known.some(({ tagId }) => isSameId(id, tagId)))
  return [...known, ...unknownIds.map((tagId) => ({ tagId }))]
}

/**
 * The custom fields of the account, and those that only this contact still has. Their values must not be lost on
 * saving.
 */
export const customFieldNames = (schema: CustomFieldSchema = {}, values: ContactRecord['customFields']) => [
  ...new Set([...Object.keys(schema), ...Object.keys(values ?? {})]),
]

/** Builds the request for saving. Ids keep the type (number or string) in which the server has sent them. */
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

/** For new contacts: sends no custom fields if all are empty. */
export const withoutEmptyFields = (body: ContactSaveBody): ContactSaveBody =>
  Object.values(body.customFields).some(Boolean) ? body : { ...body, customFields: {} }

/** The contact as it should be after saving. The server may still change it, for example the format of the number. */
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
