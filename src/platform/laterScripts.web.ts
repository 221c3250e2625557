type Load = (path: string) => Promise<void>

/**
 * Loads the script that all lazily loaded screens share before the first of these screens. `scripts/build-web.mjs`
 * removes this script from the page, so that the app starts without waiting for it.
 */
export function fetchSharedScriptLater() {
  const shared = document.querySelector<HTMLElement>('[data-shared-script]')?.dataset.sharedScript
  const metro = globalThis as { __loadBundleAsync?: Load }
  const load = metro.__loadBundleAsync
  if (shared && load) metro.__loadBundleAsync = (path) => load(shared).then(() => load(path))
}
