import { useState } from 'react'
import { useStore } from '@/app/store'
import { splitIds } from '@/app/values'
import { ClientLogin } from '@/app/widgets/ClientLogin'

type OnPicked = (clientId?: string) => void

/** Whether a support user works for more than one client at the moment. */
export function useHasSeveralClients() {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  return isSupport && splitIds(selClient).length > 1
}

/**
 * Whose is what is about to be created? A support user who works for several clients is asked; everybody else goes on
 * at once and names none. The calling screen draws `clientSheet`.
 */
export function usePickClient() {
  const { clients } = useStore('clients')
  const hasSeveralClients = useHasSeveralClients()
  const [asking, setAsking] = useState<{ onPicked: OnPicked }>()
  const close = () => setAsking(undefined)

  return {
    pickClient: (onPicked: OnPicked) => (hasSeveralClients ? setAsking({ onPicked }) : onPicked()),
    clientSheet: asking && (
      <ClientLogin
        clients={clients}
        onPressClose={close}
        onPressSubmit={({ clientId }) => {
          close()
          asking.onPicked(String(clientId))
        }}
      />
    ),
  }
}
