/** What was typed for a link, as an address that a mail program opens. Nothing where it is none. */
export function linkAddress(typed: string) {
  const text = typed.trim()
  if (/\s/.test(text)) return undefined
  if (/^(https?:\/\/|mailto:|tel:)./i.test(text)) return text
  if (/^[^@:/]+@[\w-]+(\.[\w-]+)+$/.test(text)) return `mailto:${text}`
  return /^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]|$)/.test(text) ? `https://${text}` : undefined
}
