import { requireOptionalNativeModule } from 'expo'
import { applicationId } from 'expo-application'
import { Directory, File, Paths } from 'expo-file-system'
import { clearSharedPayloads, getResolvedSharedPayloadsAsync, getSharedPayloads } from 'expo-sharing'
import { AppState, Linking, Platform } from 'react-native'
import { fileAt } from './files'
import { safeName } from './localFile'
import { isForeign } from './sharedLocation'
import type { Share } from './systemEvent'

/** Our own, in `modules/shared-file`. iOS needs none. */
const android = requireOptionalNativeModule<{ uncover: () => boolean }>('SharedFile')

const copies = () => new Directory(Paths.cache, 'shares')

/** Not among `forgetFiles`: a share that launches the app outlives the expired session that it finds there. */
export async function forgetShares() {
  if (copies().exists) copies().delete()
}

/** Tells the share that has launched the app, and every later one. */
export function onShare(listener: (share: Share) => void) {
  let isReading = false
  async function take() {
    if (isReading) return
    isReading = true
    const share = await read().catch((): Share => ({ problem: 'unreadable' }))
    isReading = false
    if (!share) return
    clearSharedPayloads()
    listener(share)
  }
  // A share opens the app by a link; beside another app on a tablet, ours is active all along.
  Linking.addEventListener('url', () => void take())
  AppState.addEventListener('change', (state) => state === 'active' && void take())
  void take()
}

function waitingShare() {
  // On Android the library sees a file of text only after this, and then calls it a text.
  const isUncovered = android?.uncover()
  const [payload] = getSharedPayloads()
  if (!payload?.value) return undefined
  return { ...payload, isFile: isUncovered || (payload.shareType !== 'text' && payload.shareType !== 'url') }
}

async function read(): Promise<Share | undefined> {
  const waiting = waitingShare()
  if (!waiting) return undefined
  const { isFile, value, mimeType } = waiting
  if (!isFile) return { text: value }

  const app = {
    id: applicationId ?? '',
    home: Paths.document.parentDirectory.uri,
    isAndroid: Platform.OS === 'android',
  }
  if (!isForeign(value, app)) return { problem: 'private' }
  const [resolved] = await getResolvedSharedPayloadsAsync()
  // Another share may have come meanwhile, which nobody has looked at.
  if (resolved?.value !== value || !resolved.contentUri) return { problem: 'unreadable' }

  // The library's own copy goes when the share is cleared.
  const folder = new Directory(copies(), String(Date.now()))
  folder.create({ intermediates: true })
  const copy = new File(folder, safeName(resolved.originalName ?? ''))
  await new File(resolved.contentUri).copy(copy)
  return { file: await fileAt(copy.uri, { mime: resolved.contentMimeType ?? mimeType }) }
}
