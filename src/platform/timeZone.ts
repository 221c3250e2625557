import { getCalendars } from 'expo-localization'

/** Such as "America/New_York"; empty if the device doesn't report one */
export const timeZone = () => getCalendars()[0]?.timeZone ?? ''
