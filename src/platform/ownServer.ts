/** The local service, at the address that the start script names: to a phone, `localhost` is the phone itself. */
export const ownServer = () => process.env.EXPO_PUBLIC_LOCAL_SERVER || 'http://localhost:4600'
