/** `id` is the app's identifier, `home` the folder that holds all its data. */
type App = { id: string; home: string; isAndroid: boolean }

/** Resolves a path like the system does: without escapes, double slashes, "." and "..". The result is in lower case. */
function resolved(path: string) {
  const parts: string[] = []
  for (const part of decodeURIComponent(path).toLowerCase().split('/')) {
    if (part === '..') parts.pop()
    else if (part && part !== '.') parts.push(part)
  }
  return `/${parts.join('/')}/`.replace(/^\/private\//, '/')
}

const split = (location: string) => /^(\w+):(?:\/\/([^/?#]*))?([^?#]*)/.exec(location) ?? []

/**
 * Whether a shared file is outside the app's own data. Another app could share the address of a private file of this
 * app, such as the stored drafts. This app is allowed to read that file, and would send it.
 */
export function isForeign(location: string, app: App) {
  const [, scheme, authority = '', path = ''] = split(location)
  try {
    if (scheme === 'content') {
      const provider = decodeURIComponent(authority).toLowerCase().replace(/.*@/, '')
      return !`${provider}.`.startsWith(`${app.id}.`)
    }
    if (scheme !== 'file') return false
    const file = resolved(path)
    // On Android many paths and links lead to an app's private folder. Only paths in the shared storage are accepted.
    if (app.isAndroid) return /^\/(storage|sdcard)\//.test(file) && !file.includes(`/${app.id}/`)
    return !file.startsWith(resolved(split(app.home)[3] ?? ''))
  } catch {
    // `decodeURIComponent` throws on an invalid escape.
    return false
  }
}
