import { addToLibrary } from '@/calls/content'
import { deviceFiles, libraryIds, type Media } from '@/composer/attachments'
import type { Form } from '@/frames/form'
import type { ServiceResult } from '@/services/send'

/**
 * Uploads a form's files from the device to the media library, then saves the form: a stored message can only refer to
 * library files. In the form, an uploaded file is replaced by its id at once, so that a retry doesn't upload it again.
 */
export async function saveWithFiles<F extends { media: Media[] }>(
  form: Form<F>,
  save: (fileIds: string) => Promise<ServiceResult>,
) {
  for (const file of deviceFiles(form.get().media)) {
    const upload = await addToLibrary({ file, fileDisplayName: file.name, description: '' })
    if (!upload.status) return upload
    if (!upload.data.mediaFileId) throw new Error('An upload was answered without an id')
    const values = form.get()
    form.set({ ...values, media: values.media.map((each) => (each === file ? String(upload.data.mediaFileId) : each)) })
  }
  return save(libraryIds(form.get().media))
}
