import { fileAt } from './files'
import type { Share, SystemEvent } from './systemEvent'

type Sent = {
  push?: unknown
  quickAction?: unknown
  activity?: unknown
  share?: { mimeType?: unknown; data?: unknown }
}

/** A page hears from outside by `postMessage({ quillory: record })` of its own origin, or by `/?launch=` and its JSON. */
export function listenToSystem(listener: (event: SystemEvent) => void) {
  const hear = ({ push, quickAction, activity, share }: Sent) => {
    if (push && typeof push === 'object') listener({ push: { ...push } })
    else if (typeof quickAction === 'string') listener({ quickAction })
    else if (typeof activity === 'string') listener({ activity })
    else if (typeof share?.data === 'string' && share.data)
      void shareOf(String(share.mimeType ?? ''), share.data).then((read) => listener({ share: read }))
  }
  window.addEventListener('message', ({ origin, data }) => origin === location.origin && hear(data?.quillory ?? {}))
  hear(takeLaunch())
}

export async function forgetShares() {}

/** It leaves the address, so that a reload doesn't bring it again. */
function takeLaunch(): Sent {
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
  // Any other address would be read with the rights of this page.
  if (!data.startsWith('data:')) return { problem: 'private' }
  return fileAt(data, { mime }).then(
    (file) => ({ file: { ...file, name: '' } }),
    () => ({ problem: 'unreadable' }),
  )
}
