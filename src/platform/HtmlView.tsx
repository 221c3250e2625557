import { useRef } from 'react'
import { Linking, Platform, StyleSheet, type StyleProp, type ViewStyle } from 'react-native'
import { WebView } from 'react-native-webview'

export type HtmlViewProps = {
  html: string
  /** What the page is, for those who can't see it */
  label: string
  /** Where its relative addresses lead */
  baseUrl?: string
  style?: StyleProp<ViewStyle>
}

/** Shows HTML from outside. Its scripts don't run, it reaches nothing of the app, and its links open in the browser. */
export function HtmlView({ html, label, baseUrl, style }: HtmlViewProps) {
  const wasTouched = useRef(false)
  return (
    <WebView
      accessibilityLabel={label}
      source={{ html, baseUrl }}
      javaScriptEnabled={false}
      incognito
      // What isn't listed here would be handed to the system unasked.
      originWhitelist={['*']}
      setSupportMultipleWindows={false}
      onTouchStart={() => (wasTouched.current = true)}
      onShouldStartLoadWithRequest={({ url, navigationType }) => {
        const page = url.split('#')[0]
        if (page === 'about:blank' || page === baseUrl) return true
        // Android calls every request "other", also that of a tapped link.
        const isAsked = Platform.OS === 'android' ? wasTouched.current : navigationType !== 'other'
        if (isAsked && /^(https?|mailto|tel):/i.test(url)) Linking.openURL(url).catch(() => undefined)
        return false
      }}
      containerStyle={[styles.fill, style]}
    />
  )
}

const styles = StyleSheet.create({ fill: { flex: 1 } })
