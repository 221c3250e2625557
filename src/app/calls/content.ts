import { useQuery } from '@tanstack/react-query'
import { getAllCannedMessages } from '@/services/cannedMessages'
import {
  getMediaFileList,
  uploadToMediaFileList,
  type MediaFile,
  type MediaUploadRequest,
} from '@/services/mediaLibrary'
import { getAllPlaceholder } from '@/services/placeholders'
import { changed } from './changed'
import { queryClient } from './queries'
import { dataOf } from './runCall'

/** What messages are filled with: library files, placeholders and canned messages. */

/** Every composer shows these lists, so they aren't fetched for each anew. Changes made in this app show at once. */
const staleTime = 60_000

/** The library of these clients, or of all that the session works on. */
export const useMediaLibrary = (clientIds?: string) =>
  useQuery({ queryKey: ['mediaLibrary', clientIds], queryFn: () => dataOf(getMediaFileList({ clientIds })), staleTime })

/** The bytes of a library file, as far as any list has told them. */
export const libraryFileSize = (id: string) =>
  Number(
    queryClient
      .getQueriesData<MediaFile[]>({ queryKey: ['mediaLibrary'] })
      .flatMap(([, files]) => files ?? [])
      .find(({ mediaFileId }) => String(mediaFileId) === id)?.fileSize,
  ) || 0

export const mediaLibraryChanged = () => changed(['mediaLibrary'])

/** Uploads a file. Every open list of the library knows it at once. */
export async function addToLibrary(request: MediaUploadRequest) {
  const result = await uploadToMediaFileList(request)
  if (!result.status) return result
  const stored: MediaFile = result.data
  if (stored.mediaFileId) {
    queryClient.setQueriesData<MediaFile[]>({ queryKey: ['mediaLibrary'] }, (files) => files && [stored, ...files])
  }
  void mediaLibraryChanged()
  return result
}

export const usePlaceholders = ({ enabled = true } = {}) =>
  useQuery({ queryKey: ['placeholders'], queryFn: () => dataOf(getAllPlaceholder()), staleTime, enabled })

export const placeholdersChanged = () => changed(['placeholders'])

export const useCannedMessages = () =>
  useQuery({ queryKey: ['cannedMessages'], queryFn: () => dataOf(getAllCannedMessages()), staleTime })

export const cannedMessagesChanged = () => changed(['cannedMessages'])
