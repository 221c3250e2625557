import { StyleSheet, View } from 'react-native'
import type { HtmlViewProps } from './HtmlView'

/** Makes the page's links open in a new tab. `DOMParser` neither runs the page's scripts nor loads its images. */
function withBase(html: string, baseUrl?: string) {
  const page = new DOMParser().parseFromString(html, 'text/html')
  page.head.prepend(Object.assign(page.createElement('base'), { target: '_blank' }, baseUrl && { href: baseUrl }))
  // The sandbox blocks scripts anyway, but logs an error for each.
  for (const script of page.querySelectorAll('script')) script.remove()
  return `<!doctype html>${page.documentElement.outerHTML}`
}

export const HtmlView = ({ html, label, baseUrl, style }: HtmlViewProps) => (
  <View style={[styles.fill, style]}>
    <iframe
      title={label}
      srcDoc={withBase(html, baseUrl)}
      sandbox="allow-popups allow-popups-to-escape-sandbox"
      referrerPolicy="no-referrer"
      style={{ flex: 1, width: '100%', border: 0 }}
    />
  </View>
)

const styles = StyleSheet.create({ fill: { flex: 1 } })
