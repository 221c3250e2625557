/**
 * Completes a typed address with "https://" or "mailto:" if that is missing, because mail programs need it. Returns
 * undefined if the text isn't an address.
 */
export function linkAddress(typed: string) {
  const text = typed.trim()
  if (/\s/.test(text)) return undefined
  if (/^(https?:\/\/|mailto:|tel:)./i.test(text)) return text
  if (/^[^@:/]+@[\w-]+(\.[\w-]+)+$/.test(text)) return `mailto:${text}`
  return /^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]|$)/.test(text) ? `https://${text}` : undefined
}
