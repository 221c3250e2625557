import type { LocalFile } from './localFile'

const read = async ({ path }: LocalFile) => (await fetch(path)).blob()

function download({ path, name }: LocalFile) {
  Object.assign(document.createElement('a'), { href: path, download: name }).click()
}

/**
 * The types of files that may open in a tab. The tab has the app's origin, so a file that can contain scripts is
 * downloaded instead.
 */
const harmless = /^(application\/pdf|text\/plain|(audio|video)\/[\w.-]+|image\/(png|jpeg|gif|webp|bmp))$/

export async function viewFile(file: LocalFile) {
  const tab = harmless.test(file.mime) && window.open(file.path)
  if (!tab) download(file)
}

/** Downloads the file if the browser can't share files. */
export async function shareFile(file: LocalFile, title: string) {
  const shared = { title, files: [new File([await read(file)], file.name, { type: file.mime })] }
  if (!navigator.canShare?.(shared)) return download(file)
  await navigator.share(shared).catch((error: Error) => {
    if (error.name !== 'AbortError') throw error
  })
}

/** Converts the picture to PNG, the only type of picture that a browser can copy. */
export async function copyImageFile(file: LocalFile) {
  const picture = await createImageBitmap(await read(file))
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d')?.drawImage(picture, 0, 0)
  await navigator.clipboard.write([new ClipboardItem({ 'image/png': canvas.convertToBlob() })])
}

export const saveToPhotos = async (file: LocalFile, _albumName: string) => download(file)

export const saveToFiles = async (file: LocalFile, _notice?: string) => download(file)
