const COMMENTS_AND_RAW_TEXT = /<!--[^]*?-->|<(style|script|title)\b[^]*?<\/\1\s*>/gi

/** The tags that can come right before a document's content, innermost first */
const OPENINGS = [
  /<body\b(?:"[^"]*"|'[^']*'|[^"'>])*>/i,
  /<\/head\s*>/i,
  /<html\b(?:"[^"]*"|'[^']*'|[^"'>])*>/i,
  /<!doctype\b[^>]*>/i,
]

/**
 * An email may be stored as a whole HTML document, of which only the body's content can be edited. Returns the parts
 * before and after that content: doctype, head and the body's own tags. Both are empty if `html` isn't a whole document.
 */
export function aroundBody(html: string) {
  // Tags inside comments, styles and scripts don't count. Spaces replace them, so that all positions stay valid.
  const tags = html.replace(COMMENTS_AND_RAW_TEXT, (text) => ' '.repeat(text.length))
  const opening = OPENINGS.map((tag) => tag.exec(tags)).find(Boolean)
  if (!opening) return { before: '', after: '' }
  const start = opening.index + opening[0].length
  const end = tags.slice(start).search(/<\/(body|html)\s*>/i)
  return { before: html.slice(0, start), after: end < 0 ? '' : html.slice(start + end) }
}
