const { SENTRY_ORG: organization, SENTRY_PROJECT: project } = process.env

/** Release builds send their source maps to Sentry, without which nobody can read its crash reports. */
const sentry = organization && project ? [['@sentry/react-native/expo', { organization, project }]] : []

/** `app.json`, and what a build takes from the environment. */
module.exports = ({ config }) => ({
  ...config,
  ios: { ...config.ios, infoPlist: { ...config.ios.infoPlist, AppStoreID: process.env.APP_STORE_ID || undefined } },
  android: { ...config.android, googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined },
  plugins: [...config.plugins, ...sentry],
})
