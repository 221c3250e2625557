import { settings } from '@/app/settings'
import { requestAddress } from './http'
import { get } from './send'

/** The URLs of all files that were exchanged with a phone number. */
export const getAttachmentsList = (phoneNumber: string) =>
  get(
    'getAttachmentURLsForPhone',
    { phoneNumber },
    {
      data: (reply: { data?: (string | null)[] | null }) => (reply.data ?? []).filter((url): url is string => !!url),
      message: (reply) => reply.userMessage,
    },
  )

/**
 * The server sends some URLs with plain spaces and others with "%20". Encodes the former without turning the latter
 * into "%2520".
 */
export const encodedOnce = (url: string) => encodeURI(url).replace(/%25(?=[\da-f]{2})/gi, '%')

/**
 * Downloads an attachment or a file of the media library. The file may be on any server, so no token is sent. Schemes
 * other than https are refused: `file://` would read files of this device.
 */
export async function getFileAt(url: string) {
  if (!/^https:\/\//i.test(url) && !url.startsWith(settings.serverUrl)) throw new Error('Not the address of a file')
  return requestAddress(encodedOnce(url))
}
