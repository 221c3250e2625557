import { getCalendars } from 'expo-localization'

/** Such as "America/New_York"; empty when the device doesn't say. */
export const timeZone = () => getCalendars()[0]?.timeZone ?? ''
