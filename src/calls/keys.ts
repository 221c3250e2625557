/**
 * The cache keys that several files use; every other key is in the file of its query. Each is the first part of the
 * keys of all queries about its subject, so `changed(keys.contacts)` refetches contact lists, cards and searches alike.
 */
export const keys = {
  billing: ['billing'],
  blasts: ['blasts'],
  contacts: ['contacts'],
  keywords: ['keywords'],
  mediaLibrary: ['mediaLibrary'],
  numberLists: ['numberLists'],
  providers: ['providers'],
  schedule: ['schedule'],
  tags: ['tags'],
  users: ['users'],
} as const
