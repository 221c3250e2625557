/** The local service also serves the browser app. */
export const ownServer = () => location.origin
