/** The local service also serves the browser app, except where Expo does while the app is being developed. */
export const ownServer = () => process.env.EXPO_PUBLIC_LOCAL_SERVER || location.origin
