import { useImperativeHandle, useRef, useState, type Ref } from 'react'
import { WebView } from 'react-native-webview'

export type PageHandle = { post: (message: string) => void }

export type ScriptedPageProps = {
  html: string
  label: string
  onMessage: (message: string) => void
  ref: Ref<PageHandle>
}

/** What a page's script calls to be heard by `onMessage`. What is posted to it arrives as its window's "message". */
export const POST_TO_APP = '(message) => window.ReactNativeWebView.postMessage(message)'

const isElsewhere = ({ url }: { url: string }) => /^https?:/i.test(url)

/** A page of the app's own that fills its box. Nothing but texts passes between the two, and it leads nowhere else. */
export function ScriptedPage({ html, label, onMessage, ref }: ScriptedPageProps) {
  const view = useRef<WebView>(null)
  // A page that the system has ended is made anew: `reload()` would bring back an empty one.
  const [starts, setStarts] = useState(0)
  const restart = () => setStarts(starts + 1)
  useImperativeHandle(ref, () => ({
    post: (data) =>
      view.current?.injectJavaScript(`dispatchEvent(new MessageEvent('message', ${JSON.stringify({ data })})); true`),
  }))
  return (
    <WebView
      key={starts}
      ref={view}
      accessibilityLabel={label}
      source={{ html }}
      incognito
      originWhitelist={['*']}
      setSupportMultipleWindows={false}
      onShouldStartLoadWithRequest={({ url }) => url === 'about:blank'}
      // Android lets a page go elsewhere when a busy app is slow to refuse. Whatever stands there then isn't heard.
      onLoadStart={({ nativeEvent }) => isElsewhere(nativeEvent) && restart()}
      onMessage={({ nativeEvent }) => !isElsewhere(nativeEvent) && onMessage(nativeEvent.data)}
      onContentProcessDidTerminate={restart}
      onRenderProcessGone={restart}
      keyboardDisplayRequiresUserAction={false}
      hideKeyboardAccessoryView
      nestedScrollEnabled
    />
  )
}
