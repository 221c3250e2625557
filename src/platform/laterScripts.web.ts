type Load = (path: string) => Promise<void>

/**
 * What the later screens have in common is a script of its own, which the build takes out of the page so that the
 * start doesn't wait for it. It comes before the first of them.
 */
export function fetchSharedScriptLater() {
  const shared = document.querySelector<HTMLElement>('[data-shared-script]')?.dataset.sharedScript
  const metro = globalThis as { __loadBundleAsync?: Load }
  const load = metro.__loadBundleAsync
  if (shared && load) metro.__loadBundleAsync = (path) => load(shared).then(() => load(path))
}
