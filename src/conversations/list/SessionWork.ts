import { useEffect, useEffectEvent, useRef } from 'react'
import { AppState } from 'react-native'
import { ask } from '@/app/ask'
import { useGo } from '@/app/navigation/go'
import { getPaymentCardExpiryStatus } from '@/calls/cardExpiry'
import { useOffices, useTags } from '@/calls/lists'
import { quietly, runCall } from '@/calls/runCall'
import { getPasswordExpiryNotification } from '@/services/account'
import { getFundDetail } from '@/services/funds'

/**
 * What runs in the background once the first conversations show, for as long as somebody is signed in: the account's
 * funds, and the notices of a password and of a card that end soon.
 */
export function SessionWork() {
  const { open } = useGo()
  // Known early, so that a conversation and the choice of tags open with them in place.
  useOffices()
  useTags()
  const isAsking = useRef(false)

  const checkPassword = () =>
    runCall(
      getPasswordExpiryNotification(),
      (notice) => {
        if (isAsking.current || notice === undefined) return
        isAsking.current = true
        const close = () => {
          isAsking.current = false
        }
        ask(notice, [
          { title: 'Close', kind: 'cancel', run: close },
          { title: 'Update Password', run: () => open('ChangePassword') },
        ])
      },
      { ...quietly, policy: 'backgroundInSession' },
    )

  const onStart = useEffectEvent(() => {
    void runCall(getFundDetail(), undefined, quietly)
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
