import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import type { ScriptedPageProps } from './ScriptedPage'

/** Begins each message of the app's own pages. Another page that gets into the frame doesn't know it, and isn't heard. */
const secret = crypto.getRandomValues(new Uint32Array(4)).join('-')

export const POST_TO_APP = `(message) => parent.postMessage('${secret}' + message, '*')`

/** The frame has an origin of its own, and so none of the app's storage. */
export function ScriptedPage({ html, label, onMessage, ref }: ScriptedPageProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  const isLoaded = useRef(false)
  const [starts, setStarts] = useState(0)
  useImperativeHandle(ref, () => ({ post: (message) => frame.current?.contentWindow?.postMessage(message, '*') }))

  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source === frame.current?.contentWindow && typeof data === 'string' && data.startsWith(secret))
      onMessage(data.slice(secret.length))
  })
  useLayoutEffect(() => {
    const listener = (event: MessageEvent) => hear(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])

  /** A second load means that the frame has gone to another page: it starts anew. */
  function onLoad() {
    if (isLoaded.current) setStarts(starts + 1)
    isLoaded.current = !isLoaded.current
  }

  return (
    <iframe
      key={starts}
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
