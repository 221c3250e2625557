import { deleteFile, fileAt, type LocalFile } from './files'

export type Picker = 'camera' | 'photo' | 'video' | 'file'

const accepted: Record<Picker, string> = { camera: 'image/*', photo: 'image/*', video: 'video/*', file: '' }

/** Opens the browser's file dialog. With 'camera', browsers on phones open the camera instead. */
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

/** Browsers have no cropping tool, so the whole picture is fitted into the square. */
export async function pickSquarePicture(side: number): Promise<LocalFile | undefined> {
  const file = await pickFile('photo')
  if (!file) return undefined
  const picture = Object.assign(new Image(), { src: file.path })
  await picture.decode().finally(() => deleteFile(file))

  const scale = side / Math.max(picture.width, picture.height)
  const [width, height] = [picture.width * scale, picture.height * scale]
  const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side })
  canvas.getContext('2d')?.drawImage(picture, (side - width) / 2, (side - height) / 2, width, height)
  const square = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
  if (!square) throw new Error('The picture couldn’t be drawn.')
  return fileAt(URL.createObjectURL(square), { name: file.name.replace(/(\.\w+)?$/, '.png'), mime: square.type })
}
