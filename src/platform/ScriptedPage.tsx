import { useImperativeHandle, useRef, useState, type Ref } from 'react'
import { WebView } from 'react-native-webview'

export type PageHandle = { post: (message: string) => void }

export type ScriptedPageProps = {
  html: string
  label: string
  onMessage: (message: string) => void
  ref: Ref<PageHandle>
}

/**
 * The source code of a function that the page's script calls to send a message to `onMessage`. In the other direction,
 * `PageHandle.post` fires a "message" event on the page's window.
 */
export const POST_TO_APP = '(message) => window.ReactNativeWebView.postMessage(message)'

const isElsewhere = ({ url }: { url: string }) => /^https?:/i.test(url)

/** Shows one of the app's own HTML pages. App and page exchange only strings, and the page can't navigate elsewhere. */
export function ScriptedPage({ html, label, onMessage, ref }: ScriptedPageProps) {
  const view = useRef<WebView>(null)
  // When the system has ended the page's process, a new WebView is mounted. In react-native-webview 13 `reload()` would
  // load an empty page instead of `html`. Remove when it loads the page again.
  const [restarts, setRestarts] = useState(0)
  const restart = () => setRestarts(restarts + 1)
  useImperativeHandle(ref, () => ({
    post: (data) =>
      view.current?.injectJavaScript(`dispatchEvent(new MessageEvent('message', ${JSON.stringify({ data })})); true`),
  }))
  return (
    <WebView
      key={restarts}
      ref={view}
      accessibilityLabel={label}
      source={{ html }}
      incognito
      originWhitelist={['*']}
      setSupportMultipleWindows={false}
      onShouldStartLoadWithRequest={({ url }) => url === 'about:blank'}
      // On Android react-native-webview 13 lets the page navigate if the app doesn't refuse within 250 ms. The page is
      // then restarted, and messages from the other address are ignored. Remove when the library waits for the answer.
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
