/** Adds "https://" or "mailto:" to a typed address, which mail programs need. Returns undefined if it is no address. */
export function linkAddress(typed: string) {
  const text = typed.trim()
  if (/\s/.test(text)) return undefined
  if (/^(https?:\/\/|mailto:|tel:)./i.test(text)) return text
  if (/^[^@:/]+@[\w-]+(\.[\w-]+)+$/.test(text)) return `mailto:${text}`
  return /^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]|$)/.test(text) ? `https://${text}` : undefined
}
