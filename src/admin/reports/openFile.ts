import { Platform } from 'react-native'
import { showToast } from '@/app/toast'
import { dataOf, fail, withBusyOverlay } from '@/calls/runCall'
import { keepBytes } from '@/platform/files'
import { saveToFiles, viewFile } from '@/platform/handOver'
import type { Endpoint } from '@/services/endpoints'
import type { Fields } from '@/services/http'
import { download } from '@/services/send'

export type FileType = 'CSV' | 'PDF'

/** False for an empty reply, or an error message in place of the file */
const isPdf = (bytes: Uint8Array) => String.fromCharCode(...bytes.subarray(0, 1024)).includes('%PDF-')

/** Downloads a report, saves it, and opens it on iOS. Nothing is saved unless the reply is a file. */
export async function openFile(endpoint: Endpoint, fields: Fields, type: FileType, starting: string) {
  showToast(starting)
  try {
    const { bytes } = await withBusyOverlay(dataOf(download(endpoint, fields)))
    if (type === 'PDF' && !isPdf(bytes)) throw new Error('The reply is no PDF')
    const file = await keepBytes(`${Date.now()}.${type.toLowerCase()}`, bytes)
    await saveToFiles(file, 'Download complete')
    showToast(`Downloaded ${type}`)
    if (Platform.OS === 'ios') await viewFile(file)
  } catch (error) {
    fail(error)
  }
}
