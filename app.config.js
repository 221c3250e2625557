/** `app.json`, and what a build takes from the environment. */
module.exports = ({ config }) => ({
  ...config,
  ios: { ...config.ios, infoPlist: { ...config.ios.infoPlist, AppStoreID: process.env.APP_STORE_ID || undefined } },
  android: { ...config.android, googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined },
})
