const { SENTRY_ORG: organization, SENTRY_PROJECT: project } = process.env

/** Uploads the source maps of release builds to Sentry, whose crash reports are unreadable without them. */
const sentry = organization && project ? [['@sentry/react-native/expo', { organization, project }]] : []

/** Adds the settings that come from environment variables to `app.json`. .env.example describes them. */
module.exports = ({ config }) => ({
  ...config,
  ios: { ...config.ios, infoPlist: { ...config.ios.infoPlist, AppStoreID: process.env.APP_STORE_ID || undefined } },
  android: { ...config.android, googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined },
  plugins: [...config.plugins, ...sentry],
})
