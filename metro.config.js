const { getDefaultConfig } = require('expo/metro-config')

// Sentry's own configuration adds an id to the bundle and its source map, by which Sentry matches them.
const config = process.env.SENTRY_PROJECT
  ? require('@sentry/react-native/metro').getSentryExpoConfig(__dirname)
  : getDefaultConfig(__dirname)

// Compiled modules contain the values of the EXPO_PUBLIC_ settings. When a value changes, Metro must not reuse cached
// modules with the old one.
config.cacheVersion = JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_')))

// Release builds for phones send real passwords, so they need the address of a real server, with encryption.
const { getTransformOptions } = config.transformer
config.transformer.getTransformOptions = (entryFiles, options, ...more) => {
  const isRelease = !options.dev && options.platform !== 'web'
  if (isRelease && !process.env.EXPO_PUBLIC_SERVER_URL?.startsWith('https://')) {
    console.error('A release build needs the server’s https address in EXPO_PUBLIC_SERVER_URL: see .env.example.')
    process.exit(1)
  }
  return getTransformOptions(entryFiles, options, ...more)
}

// In development, Expo and React Native request a separate bundle for each later screen. Each repeats most of the app,
// and together they use up a phone's memory. So the first bundle contains all screens.
const { rewriteRequestUrl } = config.server
config.server.rewriteRequestUrl = (url) => rewriteRequestUrl(url).replace('lazy=true', 'lazy=false')

module.exports = config
