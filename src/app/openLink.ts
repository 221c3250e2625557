import { Linking } from 'react-native'
import { showProblem } from './toast'

/** Hands an address to the app that takes it, and tells when none does. */
export const openLink = (url: string, problem = 'This link can’t be opened on this device.') =>
  Linking.openURL(url).then(
    () => undefined,
    () => showProblem(problem),
  )

/** Leaves out an extension, such as "x204", "ext. 204", "#204" or ",204": glued to the number it would call somebody else. */
const withoutExtension = (phone: string) => /^\D*\d[^a-z#,;]*/i.exec(phone)?.[0] ?? ''

/** A leading "+" is part of the number; brackets, blanks and dashes are not. */
export const dialable = (phone: string) =>
  `${/^[\s(]*\+/.test(phone) ? '+' : ''}${withoutExtension(phone).replace(/\D/g, '')}`

export const dial = (phone: string) => openLink(`tel:${dialable(phone)}`, 'This device can’t make calls.')
