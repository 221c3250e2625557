import { Linking } from 'react-native'
import { showProblem } from './toast'

/** Hands an address to the app that takes it, and tells when none does. */
export const openLink = (url: string, problem = 'This link can’t be opened on this device.') =>
  Linking.openURL(url).then(
    () => undefined,
    () => showProblem(problem),
  )

/** A leading "+" is part of the number; brackets, blanks and dashes are not. */
export const dialable = (phone: string) => `${/^[\s(]*\+/.test(phone) ? '+' : ''}${phone.replace(/\D/g, '')}`

export const dial = (phone: string) => openLink(`tel:${dialable(phone)}`, 'This device can’t make calls.')
