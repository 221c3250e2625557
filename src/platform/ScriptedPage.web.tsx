import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import type { ScriptedPageProps } from './ScriptedPage'

export const POST_TO_APP = `(message) => parent.postMessage(message, '*')`

/** The frame has an origin of its own, and so none of the app's storage. */
export function ScriptedPage({ html, label, onMessage, ref }: ScriptedPageProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  useImperativeHandle(ref, () => ({ post: (message) => frame.current?.contentWindow?.postMessage(message, '*') }))

  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source === frame.current?.contentWindow && typeof data === 'string') onMessage(data)
  })
  useLayoutEffect(() => {
    const listener = (event: MessageEvent) => hear(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])

  return (
    <iframe
      ref={frame}
      title={label}
      srcDoc={html}
      sandbox="allow-scripts"
      referrerPolicy="no-referrer"
      style={{ flex: 1, width: '100%', border: 0 }}
    />
  )
}
