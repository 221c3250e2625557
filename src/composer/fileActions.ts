import { strings } from '@/app/strings'
import { showToast } from '@/app/toast'
import { withBusyOverlay } from '@/calls/runCall'
import { keepBytes, type LocalFile } from '@/platform/files'
import { copyImageFile, saveToFiles, saveToPhotos, shareFile, viewFile } from '@/platform/handOver'
import { mimeOf } from '@/platform/localFile'
import { getFileAt } from '@/services/attachments'
import { extensionOf, kindOf } from './attachments'
import { failOnDevice } from './fileOptions'

/** Downloads a file into the cache folder. Its name there is the current time with the file's own extension. */
export async function getLocalFile(url: string) {
  const { bytes, type } = await getFileAt(url)
  const name = `${Date.now()}.${extensionOf(url)}`
  return keepBytes(name, bytes, mimeOf(name, type || undefined))
}

/** Creates an action for a file on the server: downloads it under the busy overlay, runs `act`, and shows failures. */
const fileAction = (act: (file: LocalFile) => Promise<void>) => (url: string) =>
  withBusyOverlay(getLocalFile(url)).then(act).catch(failOnDevice)

export const openFile = fileAction(viewFile)

export const shareFileAt = (url: string, title = 'Media') => fileAction((file) => shareFile(file, title))(url)

export const copyImage = fileAction(async (file) => {
  await copyImageFile(file)
  showToast(strings.Copied)
})

export const saveFile = fileAction(async (file) => {
  const { kind } = kindOf(file.name)
  if (kind === 'image' || kind === 'video') await saveToPhotos(file, strings.AppName)
  else await saveToFiles(file)
  showToast('Attachment saved.')
})
