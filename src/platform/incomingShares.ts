import { requireOptionalNativeModule } from 'expo'
import { applicationId } from 'expo-application'
import { Directory, File, Paths } from 'expo-file-system'
import { clearSharedPayloads, getResolvedSharedPayloadsAsync, getSharedPayloads } from 'expo-sharing'
import { AppState, Linking, Platform } from 'react-native'
import { fileAt } from './files'
import { safeName } from './localFile'
import { isForeign } from './sharedLocation'
import type { Share } from './systemEvent'

/** The app's own native module, in `modules/shared-file`. Null on iOS, which doesn't need it. */
const sharedFile = requireOptionalNativeModule<{ detectFile: () => boolean }>('SharedFile')

const copies = () => new Directory(Paths.cache, 'shares')

/**
 * Deletes the files that were shared. `forgetFiles` doesn't do this, because it also runs when the app is launched by a
 * share and finds that the session has expired. That share is still needed after the next sign-in.
 */
export async function forgetShares() {
  if (copies().exists) copies().delete()
}

/** Calls `listener` with the share that launched the app, and with every later one. */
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
  // A share reaches the running app as a link, usually when the app becomes active. In split view on a tablet the app
  // is active all along, and only the link reports the share.
  Linking.addEventListener('url', () => void take())
  AppState.addEventListener('change', (state) => state === 'active' && void take())
  void take()
}

function waitingShare() {
  // On Android expo-sharing finds a text file only after this call, and reports its `shareType` as 'text'.
  const isAndroidFile = sharedFile?.detectFile()
  const [payload] = getSharedPayloads()
  if (!payload?.value) return undefined
  return { ...payload, isFile: isAndroidFile || (payload.shareType !== 'text' && payload.shareType !== 'url') }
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
  // Another share may have arrived meanwhile, whose address `isForeign` hasn't checked.
  if (resolved?.value !== value || !resolved.contentUri) return { problem: 'unreadable' }

  // expo-sharing deletes its own copy in `clearSharedPayloads`, so the app needs another one.
  const folder = new Directory(copies(), String(Date.now()))
  folder.create({ intermediates: true })
  const copy = new File(folder, safeName(resolved.originalName ?? ''))
  await new File(resolved.contentUri).copy(copy)
  return { file: await fileAt(copy.uri, { mime: resolved.contentMimeType ?? mimeType }) }
}
