import { useRef } from 'react'
import { Linking, Platform, StyleSheet, type StyleProp, type ViewStyle } from 'react-native'
import { WebView } from 'react-native-webview'

export type HtmlViewProps = {
  html: string
  /** Read out by screen readers */
  label: string
  /** The address against which relative links and images are resolved */
  baseUrl?: string
  style?: StyleProp<ViewStyle>
}

/** Shows HTML that isn't the app's own. Its scripts don't run, and its links open in the browser. */
export function HtmlView({ html, label, baseUrl, style }: HtmlViewProps) {
  const wasTouched = useRef(false)
  return (
    <WebView
      accessibilityLabel={label}
      source={{ html, baseUrl }}
      javaScriptEnabled={false}
      incognito
      // WebView opens addresses that aren't listed here in other apps, without calling `onShouldStartLoadWithRequest`.
      originWhitelist={['*']}
      setSupportMultipleWindows={false}
      onTouchStart={() => (wasTouched.current = true)}
      onShouldStartLoadWithRequest={({ url, navigationType }) => {
        const page = url.split('#')[0]
        if (page === 'about:blank' || page === baseUrl) return true
        // On Android react-native-webview 13 reports "other" for every request, even for a tapped link. There, a link
        // counts as tapped once the page has been touched. Remove when Android reports "click".
        const isTapped = Platform.OS === 'android' ? wasTouched.current : navigationType !== 'other'
        if (isTapped && /^(https?|mailto|tel):/i.test(url)) Linking.openURL(url).catch(() => undefined)
        return false
      }}
      containerStyle={[styles.fill, style]}
    />
  )
}

const styles = StyleSheet.create({ fill: { flex: 1 } })
