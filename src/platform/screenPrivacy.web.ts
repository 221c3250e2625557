/** Browsers can't hide a page from screenshots. */
export function useScreenPrivacy() {}
