import { settings } from '@/app/settings'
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

/**
 * The content of an attachment or of a library file. It may be stored on anybody's server, so no token is sent. Other
 * schemes are refused: `file://` would read this device's own files.
 */
export async function getFileAt(url: string) {
  if (!/^https:\/\//i.test(url) && !url.startsWith(settings.serverUrl)) throw new Error('Not the address of a file')
  return requestAddress(encodedOnce(url))
}
