import { get } from './send'

/** The placeholders, such as "<FIRST_NAME>", that the server replaces for each recipient. */
export const getAllPlaceholder = () =>
  get(
    'getPlaceholderFieldsForContactList',
    {},
    { data: (reply: { placeHolders?: string[] | null }) => reply.placeHolders ?? [] },
  )
