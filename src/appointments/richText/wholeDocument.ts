const COMMENTS_AND_RAW_TEXT = /<!--[^]*?-->|<(style|script|title)\b[^]*?<\/\1\s*>/gi

/** The tags that may stand last before a document's content, the innermost first */
const OPENINGS = [
  /<body\b(?:"[^"]*"|'[^']*'|[^"'>])*>/i,
  /<\/head\s*>/i,
  /<html\b(?:"[^"]*"|'[^']*'|[^"'>])*>/i,
  /<!doctype\b[^>]*>/i,
]

/**
 * An email may be stored as a whole document, of which only the body's content can be edited. Returns what stands
 * before and after that: doctype, head and the body's own tags. Both are empty for a mere piece of HTML.
 */
export function aroundBody(html: string) {
  // Tags in comments and styles don't count. Blanks in their place keep the positions.
  const tags = html.replace(COMMENTS_AND_RAW_TEXT, (text) => ' '.repeat(text.length))
  const opening = OPENINGS.map((tag) => tag.exec(tags)).find(Boolean)
  if (!opening) return { before: '', after: '' }
  const start = opening.index + opening[0].length
  const end = tags.slice(start).search(/<\/(body|html)\s*>/i)
  return { before: html.slice(0, start), after: end < 0 ? '' : html.slice(start + end) }
}
