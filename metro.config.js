const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)

// Metro keeps what it has compiled, with the EXPO_PUBLIC_ settings of that time written into it: other settings,
// other cache.
config.cacheVersion = JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_')))

module.exports = config
