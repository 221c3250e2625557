import { requestAddress } from './http'
import { get } from './send'

/** The addresses of all files that were texted with a number. */
export const getAttachmentsList = (phoneNumber: string) =>
  get(
    'getAttachmentURLsForPhone',
    { phoneNumber },
    {
      data: (reply: { data?: (string | null)[] | null }) => (reply.data ?? []).filter((url): url is string => !!url),
      message: (reply) => reply.userMessage,
    },
  )

/** The server hands out addresses with blanks as well as with "%20". Neither may end as "%2520". */
export const encodedOnce = (url: string) => encodeURI(url).replace(/%25(?=[\da-f]{2})/gi, '%')

/** The content of an attachment or of a library file. It may lie with anybody, so no token goes along. */
export const getFileAt = (url: string) => requestAddress(encodedOnce(url))
