const { getDefaultConfig } = require('expo/metro-config')

// Sentry finds a bundle's source map by an id that its own configuration writes into both.
const config = process.env.SENTRY_PROJECT
  ? require('@sentry/react-native/metro').getSentryExpoConfig(__dirname)
  : getDefaultConfig(__dirname)

// Metro keeps what it has compiled, with the EXPO_PUBLIC_ settings of that time written into it: other settings,
// other cache.
config.cacheVersion = JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_')))

// The app that people install sends passwords: it needs the real server, and never in the clear.
const { getTransformOptions } = config.transformer
config.transformer.getTransformOptions = (entryFiles, options, ...more) => {
  const isRelease = !options.dev && options.platform !== 'web'
  if (isRelease && !process.env.EXPO_PUBLIC_SERVER_URL?.startsWith('https://')) {
    console.error('A release build needs the server’s https address in EXPO_PUBLIC_SERVER_URL: see .env.example.')
    process.exit(1)
  }
  return getTransformOptions(entryFiles, options, ...more)
}

module.exports = config
