import { formOf, type LocalFile } from '@/platform/files'
import type { Flag, Id, Sparse } from './records'
import { get, mayBeDone, post } from './send'

/** A file of the account's library. Messages name such files by their ids, joined by commas. */
export type MediaFile = { mediaFileId: Id } & Sparse<{
  url: string
  /** The name that somebody gave it */
  displayFileName: string
  /** The name under which it is stored */
  mediaFilename: string
  description: string
  width: number
  height: number
  /** In bytes */
  fileSize: number | string
  published: Flag
}>

/** The one way into the library. Name and description travel as they were typed. */
export type MediaUploadRequest = { file: LocalFile; fileDisplayName: string; description: string }

export const getMediaFileList = (fields: { clientIds?: string } = {}) =>
  get('mediaFileList', fields, { data: (reply: { mediaFilesList?: MediaFile[] | null }) => reply.mediaFilesList ?? [] })

const formWith = (file: LocalFile) => formOf([['fileUpload', file]])

/** The reply itself is the stored file. */
export const uploadToMediaFileList = async ({ file, ...fields }: MediaUploadRequest) =>
  post<MediaFile>('uploadMediaFile', fields, {
    body: await formWith(file),
    onceOnly: mayBeDone('file', 'your media library'),
  })

export const updateMediaFileList = async ({ file, ...fields }: MediaUploadRequest & Pick<MediaFile, 'mediaFileId'>) =>
  post<MediaFile>('updateMediaFile', fields, { body: await formWith(file) })

export const removeMediaFileList = ({ mediaFileId }: MediaFile) => get('deleteMediaFile', { fileId: mediaFileId })

export const publishMediaFile = ({ mediaFileId }: MediaFile) => post('publishMediaFiles', { mediaFileId })

export const unpublishMediaFile = ({ mediaFileId }: MediaFile) => post('unPublishMediaFiles', { mediaFileId })
