/** Does nothing on phones, where the whole app is one script. */
export function fetchSharedScriptLater() {}
