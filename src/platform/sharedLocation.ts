/** The app by its identifier, and by the folder that holds all its data. */
type App = { id: string; home: string; isAndroid: boolean }

/** A path as the system reads it, in small letters: without escapes, doubled slashes, "." and "..". */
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
 * Whether a shared location lies outside the app's own data. It is read with the app's rights, so another app could
 * name the file that holds our drafts, and have it sent.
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
    // Android has many names for an app's folder, and links to it. Only the common storage has none.
    if (app.isAndroid) return /^\/(storage|sdcard)\//.test(file) && !file.includes(`/${app.id}/`)
    return !file.startsWith(resolved(split(app.home)[3] ?? ''))
  } catch {
    // A broken escape
    return false
  }
}
