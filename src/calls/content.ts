import { isSameId } from '@/app/values'
import { getAllCannedMessages } from '@/services/cannedMessages'
import {
  getMediaFileList,
  uploadToMediaFileList,
  type MediaFile,
  type MediaUploadRequest,
} from '@/services/mediaLibrary'
import { getAllPlaceholder } from '@/services/placeholders'
import { changed, mayHaveChanged } from './changed'
import { keys } from './keys'
import { changeData, FRESH_MS, queryClient } from './queries'
import { dataOf } from './runCall'
import { useQuery } from './useQuery'

/** What users insert into messages: files of the media library, placeholders and canned messages. */

/**
 * Every message composer uses these lists, so they aren't fetched each time. Changes made in this app show at once,
 * because each write invalidates its list.
 */
const staleTime = FRESH_MS

/** For the screens on which users edit such a list: these refetch it whenever they open. */
export const alwaysRefetch = { refetchOnMount: 'always' } as const

/** The media library of these clients, joined by commas. Without ids, the server chooses by the session. */
export const useMediaLibrary = (clientIds?: string, options?: typeof alwaysRefetch) =>
  useQuery({
    queryKey: [...keys.mediaLibrary, clientIds],
    queryFn: () => dataOf(getMediaFileList({ clientIds })),
    staleTime,
    ...options,
  })

/** The size of a library file in bytes, or 0 if no cached list contains it. */
export const libraryFileSize = (id: string) =>
  Number(
    queryClient
      .getQueriesData<MediaFile[]>({ queryKey: keys.mediaLibrary })
      .flatMap(([, files]) => files ?? [])
      .find(({ mediaFileId }) => String(mediaFileId) === id)?.fileSize,
  ) || 0

export const mediaLibraryChanged = () => changed(keys.mediaLibrary)

export const mediaLibraryMayHaveChanged = () => mayHaveChanged(keys.mediaLibrary)

/**
 * Updates the cached lists instead of refetching them: the server takes a while to withdraw a file, and would still
 * report it as published.
 */
export const filePublished = ({ mediaFileId }: MediaFile, published: boolean) =>
  changeData<MediaFile[]>({ queryKey: keys.mediaLibrary }, (files) =>
    files.map((file) => (isSameId(file.mediaFileId, mediaFileId) ? { ...file, published } : file)),
  )

/** Uploads a file and adds it to the cached lists at once, without waiting for their refetch. */
export async function addToLibrary(request: MediaUploadRequest) {
  const result = await uploadToMediaFileList(request)
  if (!result.status) return result
  const stored: MediaFile = result.data
  if (stored.mediaFileId) {
    changeData<MediaFile[]>({ queryKey: keys.mediaLibrary }, (files) => [stored, ...files])
  }
  void mediaLibraryChanged()
  return result
}

export const usePlaceholders = ({ enabled = true } = {}) =>
  useQuery({ queryKey: ['placeholders'], queryFn: () => dataOf(getAllPlaceholder()), staleTime, enabled })

export const useCannedMessages = (options?: typeof alwaysRefetch) =>
  useQuery({ queryKey: ['cannedMessages'], queryFn: () => dataOf(getAllCannedMessages()), staleTime, ...options })

export const cannedMessagesChanged = () => changed(['cannedMessages'])
