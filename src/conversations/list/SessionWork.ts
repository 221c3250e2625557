import { useEffect, useEffectEvent, useRef } from 'react'
import { AppState } from 'react-native'
import { ask } from '@/app/ask'
import { openRoute } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { getPaymentCardExpiryStatus } from '@/calls/cardExpiry'
import { useOffices, useTags } from '@/calls/lists'
import { inBackground, runCall } from '@/calls/runCall'
import { getPasswordExpiryNotification } from '@/services/account'
import { getFundDetail } from '@/services/funds'

/**
 * Background work of a session, started after the first conversations are shown: loads the account's funds, and warns
 * the user if their password or payment card expires soon. Renders nothing.
 */
export function SessionWork() {
  // Load the offices and tags in advance, so that chats and the tag dialog show them at once.
  useOffices()
  useTags()
  const isDialogOpen = useRef(false)

  const checkPassword = () =>
    runCall(
      getPasswordExpiryNotification(),
      (notice) => {
        if (isDialogOpen.current || notice === undefined) return
        isDialogOpen.current = true
        const close = () => {
          isDialogOpen.current = false
        }
        ask(notice, [
          { title: 'Close', kind: 'cancel', run: close },
          { title: strings.UpdatePassword, run: () => openRoute('ChangePassword') },
        ])
      },
      { ...inBackground, policy: 'backgroundInSession' },
    )

  const onStart = useEffectEvent(() => {
    void runCall(getFundDetail(), undefined, inBackground)
    void checkPassword()
    void getPaymentCardExpiryStatus()
  })
  const onActive = useEffectEvent(checkPassword)

  useEffect(() => {
    onStart()
    const appState = AppState.addEventListener('change', (state) => {
      if (state === 'active') void onActive()
    })
    return () => appState.remove()
  }, [])

  return null
}
