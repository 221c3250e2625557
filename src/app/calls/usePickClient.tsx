import { useState } from 'react'
import { useStore } from '@/app/store'
import { splitIds } from '@/app/values'
import { ClientLogin } from '@/app/widgets/ClientLogin'

type OnPicked = (clientId?: string) => void

/**
 * Whose is what is about to be created? A support user who works for several clients is asked; everybody else goes on
 * at once and names none. The calling screen draws `clientSheet`.
 */
export function usePickClient() {
  const { isSupport, clients, selClient } = useStore('isSupport', 'clients', 'selClient')
  const [asking, setAsking] = useState<{ onPicked: OnPicked }>()
  const close = () => setAsking(undefined)

  return {
    pickClient: (onPicked: OnPicked) =>
      isSupport && splitIds(selClient).length > 1 ? setAsking({ onPicked }) : onPicked(),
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
