import { fileAt } from './files'
import type { Share, SystemEvent } from './systemEvent'

type SimulatedEvent = {
  push?: unknown
  quickAction?: unknown
  activity?: unknown
  share?: { mimeType?: unknown; data?: unknown }
}

/**
 * Lets tests and developers simulate the system's events: with `postMessage({ quillory: event })` from the same origin
 * while the app runs, or with the event as JSON in the address (`/?launch=`) to launch the app.
 */
export function listenToSystem(listener: (event: SystemEvent) => void) {
  const handle = ({ push, quickAction, activity, share }: SimulatedEvent) => {
    if (push && typeof push === 'object') listener({ push: { ...push } })
    else if (typeof quickAction === 'string') listener({ quickAction })
    else if (typeof activity === 'string') listener({ activity })
    else if (typeof share?.data === 'string' && share.data)
      void shareOf(String(share.mimeType ?? ''), share.data).then((read) => listener({ share: read }))
  }
  window.addEventListener('message', ({ origin, data }) => origin === location.origin && handle(data?.quillory ?? {}))
  handle(takeLaunch())
}

export async function forgetShares() {}

/** Also removes the event from the address, so that a reload doesn't repeat it. */
function takeLaunch(): SimulatedEvent {
  const address = new URL(location.href)
  const launch = address.searchParams.get('launch')
  if (!launch) return {}
  address.searchParams.delete('launch')
  history.replaceState(history.state, '', address)
  try {
    return JSON.parse(launch) ?? {}
  } catch {
    return {}
  }
}

async function shareOf(mime: string, data: string): Promise<Share> {
  if (mime === 'text/plain' && !data.startsWith('data:text/plain')) return { text: data }
  // `fetch` would read any other address with this page's rights.
  if (!data.startsWith('data:')) return { problem: 'private' }
  return fileAt(data, { mime }).then(
    (file) => ({ file: { ...file, name: '' } }),
    () => ({ problem: 'unreadable' }),
  )
}
