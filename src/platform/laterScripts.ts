/** Does nothing on phones, where all scripts are installed with the app. */
export function fetchSharedScriptLater() {}
