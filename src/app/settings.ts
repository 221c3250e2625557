import { ownServer } from '@/platform/ownServer'

const serverUrl = process.env.EXPO_PUBLIC_SERVER_URL || ownServer()

/** The settings of a build, read from environment variables. The defaults are for the local service. */
export const settings = {
  serverUrl: serverUrl.replace(/\/*$/, '/'),
  oauthClientId: process.env.EXPO_PUBLIC_OAUTH_CLIENT_ID || 'Drqorxmd Ftzexa Wmi 63644853',
  oauthClientSecret: process.env.EXPO_PUBLIC_OAUTH_CLIENT_SECRET || '0b7e5a52-3c1d-4f86-9a40-6d2f8e917c35',
  supportPhone: process.env.EXPO_PUBLIC_SUPPORT_PHONE || '(555) 010-0140',
  privacyPolicyUrl: process.env.EXPO_PUBLIC_PRIVACY_POLICY_URL || 'https://quillory.example/privacy',
  bookingSiteUrl: process.env.EXPO_PUBLIC_BOOKING_SITE_URL || 'https://booking.quillory.example/',
  bookingLinkBase: (process.env.EXPO_PUBLIC_BOOKING_LINK_BASE || 'https://book.quillory.example').replace(/\/+$/, ''),
  signUpPolicy: process.env.EXPO_PUBLIC_SIGN_UP_POLICY || '5e8c41d7-0b2a-4c93-7f',
  helpLogoPath: process.env.EXPO_PUBLIC_HELP_LOGO_PATH || '/service/images/help/verdalo/logo.png',
  whatsappHost: process.env.EXPO_PUBLIC_WHATSAPP_HOST || 'wa.me',
  storePages: {
    ringCentral: process.env.EXPO_PUBLIC_STORE_PAGE_RING_CENTRAL,
    whatsapp: process.env.EXPO_PUBLIC_STORE_PAGE_WHATSAPP,
    zoom: process.env.EXPO_PUBLIC_STORE_PAGE_ZOOM,
    hangout: process.env.EXPO_PUBLIC_STORE_PAGE_HANGOUT,
    skype: process.env.EXPO_PUBLIC_STORE_PAGE_SKYPE,
  },
  crashReportsDsn: process.env.EXPO_PUBLIC_CRASH_REPORTS_DSN || '',
}
