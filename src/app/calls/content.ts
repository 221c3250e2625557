import { useQuery } from '@tanstack/react-query'
import { isSameId } from '@/app/values'
import { getAllCannedMessages } from '@/services/cannedMessages'
import {
  getMediaFileList,
  uploadToMediaFileList,
  type MediaFile,
  type MediaUploadRequest,
} from '@/services/mediaLibrary'
import { getAllPlaceholder } from '@/services/placeholders'
import { changed } from './changed'
import { keys } from './keys'
import { queryClient } from './queries'
import { dataOf } from './runCall'

/** What messages are filled with: library files, placeholders and canned messages. */

/** Every composer shows these lists, so they aren't fetched for each anew. Changes made in this app show at once. */
const staleTime = 60_000

/** For the screens that keep such a list: they show it as the server has it now. */
export const alwaysRefetch = { refetchOnMount: 'always' } as const

/** The library of these clients, or of all that the session works on. */
export const useMediaLibrary = (clientIds?: string, options?: typeof alwaysRefetch) =>
  useQuery({
    queryKey: [...keys.mediaLibrary, clientIds],
    queryFn: () => dataOf(getMediaFileList({ clientIds })),
    staleTime,
    ...options,
  })

/** The bytes of a library file, as far as any list has told them. */
export const libraryFileSize = (id: string) =>
  Number(
    queryClient
      .getQueriesData<MediaFile[]>({ queryKey: keys.mediaLibrary })
      .flatMap(([, files]) => files ?? [])
      .find(({ mediaFileId }) => String(mediaFileId) === id)?.fileSize,
  ) || 0

export const mediaLibraryChanged = () => changed(keys.mediaLibrary)

/** Reads the library again in the background. A list that can't be read again stays as it was. */
export const mediaLibraryMayHaveChanged = () => queryClient.invalidateQueries({ queryKey: keys.mediaLibrary })

/** The lists aren't read again: the server takes a while to withdraw a file, and would still call it published. */
export async function filePublished({ mediaFileId }: MediaFile, published: boolean) {
  await queryClient.cancelQueries({ queryKey: keys.mediaLibrary, predicate: ({ state }) => state.data !== undefined })
  queryClient.setQueriesData<MediaFile[]>({ queryKey: keys.mediaLibrary }, (files) =>
    files?.map((file) => (isSameId(file.mediaFileId, mediaFileId) ? { ...file, published } : file)),
  )
}

/** Uploads a file. Every open list of the library knows it at once. */
export async function addToLibrary(request: MediaUploadRequest) {
  const result = await uploadToMediaFileList(request)
  if (!result.status) return result
  const stored: MediaFile = result.data
  if (stored.mediaFileId) {
    queryClient.setQueriesData<MediaFile[]>({ queryKey: keys.mediaLibrary }, (files) => files && [stored, ...files])
  }
  void mediaLibraryChanged()
  return result
}

export const usePlaceholders = ({ enabled = true } = {}) =>
  useQuery({ queryKey: ['placeholders'], queryFn: () => dataOf(getAllPlaceholder()), staleTime, enabled })

export const useCannedMessages = (options?: typeof alwaysRefetch) =>
  useQuery({ queryKey: ['cannedMessages'], queryFn: () => dataOf(getAllCannedMessages()), staleTime, ...options })

export const cannedMessagesChanged = () => changed(['cannedMessages'])
