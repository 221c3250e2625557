import { Linking } from 'react-native'
import { showProblem } from './toast'

/** Opens a URL in the app that handles it, or shows `problem` if there is none. */
export const openLink = (url: string, problem = 'This link can’t be opened on this device.') =>
  Linking.openURL(url).then(
    () => undefined,
    () => showProblem(problem),
  )

/**
 * Cuts off an extension, such as "x204", "ext. 204", "#204" or ",204". Its digits would otherwise become part of the
 * number.
 */
const withoutExtension = (phone: string) => /^\D*\d[^a-z#,;]*/i.exec(phone)?.[0] ?? ''

/** Removes everything but the digits and a leading "+". */
export const dialable = (phone: string) =>
  `${/^[\s(]*\+/.test(phone) ? '+' : ''}${withoutExtension(phone).replace(/\D/g, '')}`

export const dial = (phone: string) => openLink(`tel:${dialable(phone)}`, 'This device can’t make calls.')
