import { useState } from 'react'
import { useStore } from '@/app/store'
import { isOn, isSameId, splitIds } from '@/app/values'
import { ClientLogin } from '@/app/widgets/ClientLogin'
import type { Flag, Sparse, SupportClient } from '@/services/records'

type OnPicked = (clientId?: string) => unknown

/** The record that is copied. If it is published, it belongs to the partner and not to a client. */
type Original = Sparse<Pick<SupportClient, 'clientId'> & { published: Flag }>

/** Whether a support user works for more than one client at the moment. */
export function useHasSeveralClients() {
  const { isSupport, selClient } = useStore('isSupport', 'selClient')
  return isSupport && splitIds(selClient).length > 1
}

export type PickClient = ReturnType<typeof usePickClient>['pickClient']

/**
 * Finds out for which client something new is created. This matters only to a support user who has several clients
 * selected: then it is the client of the original, or the user is asked if there is none. For everybody else `onPicked`
 * is called at once, without a client. The calling screen renders `clientSheet`.
 */
export function usePickClient() {
  const { clients, selClient } = useStore('clients', 'selClient')
  const hasSeveralClients = useHasSeveralClients()
  const [asking, setAsking] = useState<{ onPicked: OnPicked }>()
  const selected = clients.filter(({ clientId }) => splitIds(selClient).includes(String(clientId)))
  const close = () => setAsking(undefined)

  return {
    pickClient(onPicked: OnPicked, original?: Original) {
      if (!hasSeveralClients) return onPicked()
      const owner = selected.find(({ clientId }) => isSameId(clientId, original?.clientId))
      return owner && !isOn(original?.published) ? onPicked(String(owner.clientId)) : setAsking({ onPicked })
    },
    clientSheet: asking && (
      <ClientLogin
        clients={selected}
        onPressClose={close}
        onPressSubmit={({ clientId }) => {
          close()
          asking.onPicked(String(clientId))
        }}
      />
    ),
  }
}
