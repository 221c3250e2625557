/** Browsers offer no way to hide a page from pictures of it. */
export function useScreenPrivacy() {}
