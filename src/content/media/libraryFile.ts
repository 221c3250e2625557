import { getFileName } from '@/app/stringUtils'
import { isOn } from '@/app/values'
import { keepBytes } from '@/platform/files'
import { mimeOf } from '@/platform/localFile'
import { getFileAt } from '@/services/attachments'
import type { MediaFile } from '@/services/mediaLibrary'
import type { SessionUser } from '@/services/records'

/** Everybody may share a file. Of the partners only two roles may do more, and only they publish. */
export function libraryRights({ isPartner, role }: Pick<SessionUser, 'isPartner' | 'role'>) {
  const mayPublish = isOn(isPartner) && (role?.roleId === '201' || role?.roleId === '202')
  return { mayPublish, mayChange: mayPublish || !isOn(isPartner) }
}

function shortSize(bytes: number) {
  if (bytes < 1024) return `${bytes} B`
  const kilobytes = Math.round(bytes / 1024)
  return kilobytes < 1024 ? `${kilobytes} KB` : `${Number((kilobytes / 1024).toFixed(1))} MB`
}

/** "480px x 640px, 12 KB": the height first. A document has no sides. */
export const sizeLine = ({ height, width, fileSize }: MediaFile) =>
  [height && width && `${height}px x ${width}px`, Number(fileSize) && shortSize(Number(fileSize))]
    .filter(Boolean)
    .join(', ')

/** The server takes no change without a file, so a file that is only renamed is fetched and sent again. */
export async function copyOf(url: string) {
  const name = getFileName(url.replace(/[?#].*/, ''))
  const { bytes } = await getFileAt(url)
  return { ...(await keepBytes(name, bytes, mimeOf(name, 'image/png'))), name }
}
