/** The local service also serves the browser app, so its address is the page's own, unless Expo serves the page. */
export const ownServer = () => process.env.EXPO_PUBLIC_LOCAL_SERVER || location.origin
