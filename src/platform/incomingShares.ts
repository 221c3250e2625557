import { applicationId } from 'expo-application'
import { Directory, File, Paths } from 'expo-file-system'
import { clearSharedPayloads, getResolvedSharedPayloadsAsync, getSharedPayloads, type SharePayload } from 'expo-sharing'
import { AppState, Linking, Platform } from 'react-native'
import { fileAt } from './files'
import { safeName } from './localFile'
import { isForeign } from './sharedLocation'
import type { Share } from './systemEvent'

/** Tells the share that has launched the app, and every later one. */
export function onShare(listener: (share: Share) => void) {
  let isReading = false
  async function take() {
    const [payload] = isReading ? [] : getSharedPayloads()
    if (!payload?.value) return
    isReading = true
    const share = await read(payload).catch((): Share => ({ problem: 'unreadable' }))
    isReading = false
    clearSharedPayloads()
    listener(share)
  }
  // A share opens the app by a link; beside another app on a tablet, ours is active all along.
  Linking.addEventListener('url', () => void take())
  AppState.addEventListener('change', (state) => state === 'active' && void take())
  void take()
}

async function read({ shareType, value, mimeType }: SharePayload): Promise<Share> {
  // Android calls every file of text a text, too.
  const isFile = /^(content|file):/.test(value) && mimeType !== 'text/plain'
  if (!isFile && (shareType === 'text' || shareType === 'url')) return { text: value }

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
  const folder = new Directory(Paths.cache, 'shares', String(Date.now()))
  folder.create({ intermediates: true })
  const copy = new File(folder, safeName(resolved.originalName ?? ''))
  await new File(resolved.contentUri).copy(copy)
  return { file: await fileAt(copy.uri, { mime: resolved.contentMimeType ?? mimeType }) }
}
