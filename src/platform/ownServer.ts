/** The address of the local service. The start script sets it, because on a phone `localhost` is the phone itself. */
export const ownServer = () => process.env.EXPO_PUBLIC_LOCAL_SERVER || 'http://localhost:4600'
