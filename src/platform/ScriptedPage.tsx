import { useImperativeHandle, useRef, type Ref } from 'react'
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

/** A page of the app's own that fills its box. Nothing but texts passes between the two, and it leads nowhere else. */
export function ScriptedPage({ html, label, onMessage, ref }: ScriptedPageProps) {
  const view = useRef<WebView>(null)
  useImperativeHandle(ref, () => ({
    post: (data) =>
      view.current?.injectJavaScript(`dispatchEvent(new MessageEvent('message', ${JSON.stringify({ data })})); true`),
  }))
  return (
    <WebView
      ref={view}
      accessibilityLabel={label}
      source={{ html }}
      incognito
      originWhitelist={['*']}
      setSupportMultipleWindows={false}
      onShouldStartLoadWithRequest={({ url }) => url === 'about:blank'}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      onContentProcessDidTerminate={() => view.current?.reload()}
      keyboardDisplayRequiresUserAction={false}
      hideKeyboardAccessoryView
      nestedScrollEnabled
    />
  )
}
