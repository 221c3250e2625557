import { getFileName } from '@/app/stringUtils'
import { isOn } from '@/app/values'
import { keepBytes } from '@/platform/files'
import { mimeOf } from '@/platform/localFile'
import { getFileAt } from '@/services/attachments'
import type { MediaFile } from '@/services/mediaLibrary'
import type { SessionUser } from '@/services/records'

/**
 * What a user may do with library files, besides sharing them. Users who aren't partners may change files. Partners may
 * do so only in two roles, which may also publish them.
 */
export function libraryRights({ isPartner, role }: Pick<SessionUser, 'isPartner' | 'role'>) {
  const mayPublish = isOn(isPartner) && (role?.roleId === '201' || role?.roleId === '202')
  return { mayPublish, mayChange: mayPublish || !isOn(isPartner) }
}

function shortSize(bytes: number) {
  if (bytes < 1024) return `${bytes} B`
  const kilobytes = Math.round(bytes / 1024)
  return kilobytes < 1024 ? `${kilobytes} KB` : `${Number((kilobytes / 1024).toFixed(1))} MB`
}

/** "480px x 640px, 12 KB", with the height first. Files without dimensions, such as documents, show only their size. */
export const sizeLine = ({ height, width, fileSize }: MediaFile) =>
  [height && width && `${height}px x ${width}px`, Number(fileSize) && shortSize(Number(fileSize))]
    .filter(Boolean)
    .join(', ')

/** Downloads a stored file. The server accepts no change without a file, so even a renamed file is uploaded again. */
export async function copyOf(url: string) {
  const name = getFileName(url.replace(/[?#].*/, ''))
  const { bytes } = await getFileAt(url)
  return { ...(await keepBytes(name, bytes, mimeOf(name, 'image/png'))), name }
}
