import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react'
import { Keyboard, StyleSheet, useWindowDimensions, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { DialogInput } from '@/app/widgets/DialogInput'
import { useReveal } from '@/app/widgets/Form'
import { Spinner } from '@/app/widgets/Spinner'
import { focusedField } from '@/platform/focus'
import { pageFonts } from '@/platform/pageFonts'
import { ScriptedPage, type PageHandle } from '@/platform/ScriptedPage'
import { linkAddress } from './linkAddress'
import { editorPage, type FromPage, type ToPage } from './page'
import { Toolbar, type Tool } from './Toolbar'
import { aroundBody } from './wholeDocument'

export type RichTextHandle = {
  /** Hides the keyboard. Resolves when `onChange` has been called with the last keystroke. */
  finish: () => Promise<void>
}

type Props = {
  label: string
  /**
   * The initial HTML. To show another text, render the editor with another `key`. Until the user edits the text,
   * `onChange` gets exactly this HTML, not the browser's version of it.
   */
  value: string
  onChange: (html: string) => void
  ref?: Ref<RichTextHandle>
}

/** An editor that shows HTML formatted. The editing happens in a web page of its own: see `page.ts`. */
export function RichText({ label, value, onChange, ref }: Props) {
  const [html] = useState(editorPage)
  const [{ before, after }] = useState(() => aroundBody(value))
  const page = useRef<PageHandle>(null)
  const frame = useRef<View>(null)
  const waiting = useRef<(() => void)[]>([])
  const [isReady, setReady] = useState(false)
  const [formats, setFormats] = useState<string[]>([])
  const [width, setWidth] = useState(0)
  const [link, setLink] = useState<string>()
  const { height } = useWindowDimensions()
  const reveal = useReveal()

  const post = (message: ToPage) => page.current?.post(JSON.stringify(message))

  const finish = () =>
    new Promise<void>((resolve) => {
      if (!isReady) return resolve()
      waiting.current.push(resolve)
      post({ do: 'finish' })
    })
  useImperativeHandle(ref, () => ({ finish }))

  // After unmounting, the page can't reply any more, so pending calls of `finish` are resolved here.
  useEffect(() => {
    const left = waiting.current
    return () => resolveAll(left)
  }, [])

  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', () => {
      if (frame.current && !focusedField()) reveal(frame.current)
    })
    return () => shown.remove()
  }, [reveal])

  function onMessage(text: string) {
    const message = JSON.parse(text) as FromPage
    if (message.is === 'changed') onChange(before + message.html + after)
    if (message.is === 'formatted') setFormats(message.formats)
    if (message.is === 'finished') resolveAll(waiting.current)
    // The page is also "ready" again after the system has killed and restarted it.
    if (message.is === 'ready') {
      setReady(true)
      post({ do: 'fill', html: value.slice(before.length, value.length - after.length), before })
      void pageFonts().then((rules) => post({ do: 'addStyles', rules }))
      resolveAll(waiting.current)
    }
  }

  function apply({ command, value: argument }: Tool) {
    if (command === 'finish') void finish()
    else if (command === 'createLink') setLink('')
    else post({ do: 'run', command, value: argument })
  }

  function insertLink() {
    const address = linkAddress(link ?? '')
    if (!address) return showProblem('Please enter a web or email address')
    setLink(undefined)
    post({ do: 'run', command: 'createLink', value: address })
  }

  return (
    <View ref={frame} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={styles.frame}>
      <Toolbar formats={formats} width={width} onPress={apply} />
      <View style={{ height: Math.max(160, height * 0.36) }}>
        <ScriptedPage ref={page} html={html} label={label} onMessage={onMessage} />
        {!isReady && <Spinner style={StyleSheet.absoluteFill} />}
      </View>
      {link !== undefined && (
        <DialogInput
          title="Insert Link"
          message="Where should the link lead?"
          placeholder={strings.Address}
          kind="url"
          value={link}
          onChange={setLink}
          cancel={{ title: strings.Cancel, onPress: () => setLink(undefined) }}
          submit={{ title: 'Insert', onPress: insertLink }}
        />
      )}
    </View>
  )
}

function resolveAll(waiting: (() => void)[]) {
  for (const resolve of waiting.splice(0)) resolve()
}

const styles = StyleSheet.create({
  frame: { borderRadius: radius.m, borderWidth: 1, borderColor: color.themeDarkGray, overflow: 'hidden' },
})
