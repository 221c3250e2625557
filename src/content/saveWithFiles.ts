import { addToLibrary } from '@/calls/content'
import { deviceFiles, libraryIds, type Media } from '@/composer/attachments'
import type { Form } from '@/frames/form'
import type { ServiceResult } from '@/services/send'

/**
 * A stored message can only name files of the library, so those from the device go there first. Each id takes its
 * file's place in the form at once: after a failure the next try uploads nothing twice.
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
