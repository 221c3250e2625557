import { useEffect, useEffectEvent, useRef } from 'react'
import { View, type ViewProps } from 'react-native'
import type { LocalFile } from './files'

type Props = ViewProps & { onPaste: (picture: LocalFile) => void }

export function PasteArea({ onPaste, ...view }: Props) {
  const area = useRef<View>(null)

  const onPasteAnything = useEffectEvent((event: ClipboardEvent) => {
    const picture = [...(event.clipboardData?.files ?? [])].find(({ type }) => type.startsWith('image/'))
    if (!picture) return
    event.preventDefault()
    onPaste({ path: URL.createObjectURL(picture), name: picture.name, mime: picture.type, size: picture.size })
  })

  useEffect(() => {
    // In the browser the ref of a `View` is an HTML element.
    const element = area.current as unknown as HTMLElement
    const listener = (event: ClipboardEvent) => onPasteAnything(event)
    element.addEventListener('paste', listener)
    return () => element.removeEventListener('paste', listener)
  }, [])

  return <View ref={area} {...view} />
}
