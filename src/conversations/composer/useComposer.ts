import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { AppState } from 'react-native'
import { useStore } from '@/app/store'
import { set1600CharacterMax } from '@/app/stringUtils'
import { showProblem } from '@/app/toast'
import { getCountSMS } from './smsCounter'

const LONGEST = 1600
const PAUSE_MS = 500

const signed = (text: string, signature: string) => (signature ? `${text}\n\n${signature}` : text)

/** How much can be typed, so that text and signature fit into one message together. */
export const textLimit = (signature: string) => Math.max(1, LONGEST - signed('', signature).length)

/** Where a text waits that isn't sent yet */
export type Drafts = { read: () => Promise<string>; change: (change: (draft: string) => string) => Promise<unknown> }

/** What is left when a text has been sent: whatever was typed meanwhile. */
const withoutSent = (sent: string) => (now: string) => (now.startsWith(sent) ? now.slice(sent.length).trimStart() : now)

/** The text that is being written, with the user's signature and what it will cost. */
export function useComposer(drafts: Drafts) {
  const { user } = useStore('user')
  const customSignature = user.userDetail?.customSignature ?? ''
  const customSignatureStatus = user.userDetail?.customSignatureStatus ?? false
  const [text, setText] = useState('')
  const [isSignature, setSignature] = useState(customSignatureStatus)
  const [counted, setCounted] = useState({ text, isSignature })
  const signature = isSignature ? customSignature : ''

  const isRestored = useRef(false)
  /** What was typed before the draft came stays. */
  const restore = useEffectEvent((draft: string) => {
    isRestored.current = true
    setText((typed) => typed || draft)
  })
  const save = useEffectEvent(() => {
    // An empty text means nothing until the draft has been read.
    if (isRestored.current || text) void drafts.change(() => text)
  })

  useEffect(() => {
    void drafts.read().then(restore)
    const appState = AppState.addEventListener('change', () => save())
    return () => {
      appState.remove()
      save()
    }
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- the drafts are those of the screen's one conversation
  }, [])

  // Typing never waits: what it costs is counted, and the draft kept, when it pauses.
  useEffect(() => {
    const pause = setTimeout(() => {
      setCounted({ text, isSignature })
      save()
    }, PAUSE_MS)
    return () => clearTimeout(pause)
  }, [text, isSignature])

  const limit = textLimit(signature)
  return {
    text,
    limit,
    signature,
    hasSignature: customSignatureStatus && customSignature !== '',
    smsCounter: getCountSMS(signed(counted.text, counted.isSignature ? customSignature : '')),
    onChangeText: (next: string) => setText(set1600CharacterMax(next, limit)),

    onPressSignature() {
      if (!isSignature && text.length > textLimit(customSignature))
        showProblem('The text is too long for the signature.')
      else setSignature(!isSignature)
    },

    /** The text as it goes out. */
    body: signed(text.trim(), signature),

    /** The screen may have been left by then, so the draft is told as well. */
    sent(sentText: string) {
      setText(withoutSent(sentText))
      void drafts.change(withoutSent(sentText))
    },
  }
}

export type Composer = ReturnType<typeof useComposer>
