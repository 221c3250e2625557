import Constants from 'expo-constants'

/** The local service runs where Metro does: to a phone, `localhost` is the phone itself. */
export function ownServer() {
  const host = Constants.expoConfig?.hostUri?.replace(/:\d+$/, '') ?? 'localhost'
  return `http://${host}:${process.env.EXPO_PUBLIC_LOCAL_PORT || 4600}`
}
