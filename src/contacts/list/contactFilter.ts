import type { ContactFilterDict } from '@/services/contacts'

/** A field, an operator and a value. The field and the value are empty until the user has chosen or typed them. */
export type ContactFilterCriterion = { filterType: string; filterSign: string; filterKey: string }

/** The keys must be spelled like this for the server. Some appear twice, with different titles. */
export const CONTACT_FILTER_FIELDS = [
  { title: 'First Name', key: 'firstName' },
  { title: 'Last Name', key: 'lastName' },
  { title: 'Phone (Mobile)', key: 'mobile' },
  { title: 'Email', key: 'email' },
  { title: 'Tag(s)', key: 'tags' },
  { title: 'Phone (Home)', key: 'home' },
  { title: 'Phone (Work)', key: 'work' },
  { title: 'Phone (Alternate)', key: 'alternate' },
  { title: 'Location', key: 'location' },
  { title: 'Alt_Phone', key: 'alternate' },
  { title: 'RSVP_DATE', key: 'RSVP_DATE' },
  { title: 'Created Date', key: 'Created Date' },
  { title: 'add.location', key: 'add.location' },
  { title: 'Partner Name', key: 'partner Name' },
  { title: 'customFields2', key: 'customFields2' },
  { title: 'amount to paid', key: 'amount to paid' },
  { title: 'ext_id', key: 'ext_id' },
  { title: 'date of birth', key: 'dateOfBirth' },
  { title: 'Created Date', key: 'Created Date' },
  { title: 'Updated Date', key: 'Updated Date' },
]

export const CONTACT_FILTER_OPERATORS = [
  { id: 'EQUALS', title: 'Equals' },
  { id: 'CONTAINS', title: 'Contains' },
  { id: 'STARTS_WITH', title: 'Starts with' },
  { id: 'ENDS_WITH', title: 'Ends with' },
]

/** Ignores incomplete criteria. If there are several for a field, the last one is used. */
export const toFilterDict = (criteria: readonly ContactFilterCriterion[]): ContactFilterDict =>
  Object.fromEntries(
    criteria
      .filter(({ filterType, filterKey }) => filterType && filterKey)
      .map(({ filterType, filterSign, filterKey }) => [filterType, [{ operator: filterSign, value: filterKey }]]),
  )
