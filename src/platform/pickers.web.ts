import { fileAt, type LocalFile } from './files'

export type Picker = 'camera' | 'photo' | 'video' | 'file'

const accepted: Record<Picker, string> = { camera: 'image/*', photo: 'image/*', video: 'video/*', file: '' }

/** The browser's file dialog; for the camera, a phone's browser opens that instead. */
export async function pickFile(picker: Picker): Promise<LocalFile | undefined> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: accepted[picker], hidden: true })
  if (picker === 'camera') input.setAttribute('capture', 'environment')
  document.body.append(input)
  await new Promise((resolve) => {
    input.addEventListener('change', resolve)
    input.addEventListener('cancel', resolve)
    input.click()
  })
  input.remove()
  const file = input.files?.[0]
  return file && fileAt(URL.createObjectURL(file), { name: file.name, mime: file.type })
}
