/** Phones have the whole app at hand. */
export function fetchSharedScriptLater() {}
