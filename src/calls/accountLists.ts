import { choicesOf } from '@/app/widgets/choices'
import { getAllContactLists } from '@/services/contactLists'
import { getCustomFields, getCustomFieldsForClient } from '@/services/customFields'
import { getAllShortCodeKeyword, getKeywordLimit } from '@/services/keywords'
import { ofClients } from '@/services/send'
import { changed } from './changed'
import { keys } from './keys'
import { dataOf } from './runCall'
import { useQuery } from './useQuery'

/** Custom fields, keywords and contact lists. They have screens of their own, and other editors choose from them. */

export const useCustomFields = () =>
  useQuery({ queryKey: ['customFields', 'list'], queryFn: () => dataOf(getCustomFields()) })

export const useCustomFieldSchema = () =>
  useQuery({ queryKey: ['customFields', 'schema'], queryFn: () => dataOf(getCustomFieldsForClient()) })

/** Refetches the contacts too: each stores its values under the names of the custom fields. */
export const customFieldsChanged = () => Promise.all([changed(['customFields']), changed(keys.contacts)])

export const useKeywords = () =>
  useQuery({ queryKey: [...keys.keywords, 'list'], queryFn: () => dataOf(getAllShortCodeKeyword()) })

export const useKeywordLimit = () =>
  useQuery({ queryKey: [...keys.keywords, 'limit'], queryFn: () => dataOf(getKeywordLimit()) })

/** Refetches the tags too: each holds its keyword, and the next edit of an old copy would restore the old keyword. */
export const keywordsChanged = () => Promise.all([changed(keys.keywords), changed(keys.tags)])

/** The contact lists of the selected clients, or of the session's own account: `useContactLists(ownAccount)` */
export const useContactLists = (fields = ofClients()) =>
  useQuery({ queryKey: ['contactLists', fields], queryFn: () => dataOf(getAllContactLists(fields)) })

export const contactListChoices = (lists: ReturnType<typeof useContactLists>) =>
  choicesOf(lists, ({ shortName, name, displayName }) => ({ id: shortName, title: name || displayName }))
