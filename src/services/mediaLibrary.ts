import { formOf, type LocalFile } from '@/platform/files'
import type { Flag, Id, Sparse } from './records'
import { get, post, unconfirmedWarning } from './send'

/** A file in the account's media library. Messages refer to such files by their ids, joined by commas. */
export type MediaFile = { mediaFileId: Id } & Sparse<{
  url: string
  /** The name that a user gave the file */
  displayFileName: string
  /** The file name on the server */
  mediaFilename: string
  description: string
  width: number
  height: number
  /** In bytes */
  fileSize: number | string
  published: Flag
}>

/** `fileDisplayName` and `description` are sent exactly as the user typed them. */
export type MediaUploadRequest = { file: LocalFile; fileDisplayName: string; description: string }

export const getMediaFileList = (fields: { clientIds?: string } = {}) =>
  get('mediaFileList', fields, { data: (reply: { mediaFilesList?: MediaFile[] | null }) => reply.mediaFilesList ?? [] })

const formWith = (file: LocalFile) => formOf([['fileUpload', file]])

/** The reply itself is the file's new record. */
export const uploadToMediaFileList = async ({ file, ...fields }: MediaUploadRequest) =>
  post<MediaFile>('uploadMediaFile', fields, {
    body: await formWith(file),
    onceOnly: unconfirmedWarning('file', 'your media library'),
  })

export const updateMediaFileList = async ({ file, ...fields }: MediaUploadRequest & Pick<MediaFile, 'mediaFileId'>) =>
  post<MediaFile>('updateMediaFile', fields, { body: await formWith(file) })

export const removeMediaFileList = ({ mediaFileId }: MediaFile) => get('deleteMediaFile', { fileId: mediaFileId })

export const publishMediaFile = ({ mediaFileId }: MediaFile) => post('publishMediaFiles', { mediaFileId })

export const unpublishMediaFile = ({ mediaFileId }: MediaFile) => post('unPublishMediaFiles', { mediaFileId })
