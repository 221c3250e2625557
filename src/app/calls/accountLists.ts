import { useQuery } from '@tanstack/react-query'
import { choicesOf } from '@/app/widgets/choices'
import { getAllContactLists } from '@/services/contactLists'
import { getCustomFields, getCustomFieldsForClient } from '@/services/customFields'
import { getAllShortCodeKeyword, getKeywordLimit } from '@/services/keywords'
import { ofClients } from '@/services/send'
import { changed } from './changed'
import { keys } from './keys'
import { dataOf } from './runCall'

/** What an account has set up, for the screens that keep it and for the editors that choose from it. */

export const useCustomFields = () =>
  useQuery({ queryKey: ['customFields', 'list'], queryFn: () => dataOf(getCustomFields()) })

export const useCustomFieldSchema = () =>
  useQuery({ queryKey: ['customFields', 'schema'], queryFn: () => dataOf(getCustomFieldsForClient()) })

/** Contacts carry their values under the fields' names. */
export const customFieldsChanged = () => Promise.all([changed(['customFields']), changed(keys.contacts)])

export const useKeywords = () =>
  useQuery({ queryKey: [...keys.keywords, 'list'], queryFn: () => dataOf(getAllShortCodeKeyword()) })

export const useKeywordLimit = () =>
  useQuery({ queryKey: [...keys.keywords, 'limit'], queryFn: () => dataOf(getKeywordLimit()) })

/** A tag names its keyword, and its next edit would save the old one back. */
export const keywordsChanged = () => Promise.all([changed(keys.keywords), changed(keys.tags)])

/** Of the selected clients; with `{}` of the account behind the session. */
export const useContactLists = (fields = ofClients()) =>
  useQuery({ queryKey: ['contactLists', fields], queryFn: () => dataOf(getAllContactLists(fields)) })

export const contactListChoices = (lists: ReturnType<typeof useContactLists>) =>
  choicesOf(lists, ({ shortName, name, displayName }) => ({ id: shortName, title: name || displayName }))
