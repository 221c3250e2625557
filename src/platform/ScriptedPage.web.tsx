import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import type { ScriptedPageProps } from './ScriptedPage'

/** Marks the messages of the app's own page. The app ignores messages from any other page that the frame shows. */
const secret = crypto.getRandomValues(new Uint32Array(4)).join('-')

export const POST_TO_APP = `(message) => parent.postMessage('${secret}' + message, '*')`

/** The sandboxed frame has its own origin, so the page can't read the app's storage. */
export function ScriptedPage({ html, label, onMessage, ref }: ScriptedPageProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  const isLoaded = useRef(false)
  const [restarts, setRestarts] = useState(0)
  useImperativeHandle(ref, () => ({ post: (message) => frame.current?.contentWindow?.postMessage(message, '*') }))

  const onWindowMessage = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source === frame.current?.contentWindow && typeof data === 'string' && data.startsWith(secret))
      onMessage(data.slice(secret.length))
  })
  useLayoutEffect(() => {
    const listener = (event: MessageEvent) => onWindowMessage(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])

  /** A second load means that the frame has navigated to another page. A new frame replaces it. */
  function onLoad() {
    if (isLoaded.current) setRestarts(restarts + 1)
    isLoaded.current = !isLoaded.current
  }

  return (
    <iframe
      key={restarts}
      ref={frame}
      onLoad={onLoad}
      title={label}
      srcDoc={html}
      sandbox="allow-scripts"
      referrerPolicy="no-referrer"
      style={{ flex: 1, width: '100%', border: 0 }}
    />
  )
}
