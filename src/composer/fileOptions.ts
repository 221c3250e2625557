import { strings } from '@/app/strings'
import { showProblem } from '@/app/toast'
import type { IconName } from '@/app/widgets/AppIcon'
import { fail } from '@/calls/runCall'
import type { LocalFile } from '@/platform/files'
import { NotPermitted } from '@/platform/permissions'
import { pickFile, type Picker } from '@/platform/pickers'

type Row = { title: string; icon: IconName; picker: Picker; goesTo: 'message' | 'library' }

const upload = { icon: 'cloud-upload-alt', goesTo: 'library' } as const

/** All ways to add a file from the device. Each screen offers some of them. */
const FILE_OPTIONS = {
  takePhoto: { title: strings.TakePhoto, icon: 'camera', picker: 'camera', goesTo: 'message' },
  selectImage: { title: strings.SelectImage, icon: 'file-image', picker: 'photo', goesTo: 'message' },
  selectVideo: { title: strings.SelectVideo, icon: 'file-video', picker: 'video', goesTo: 'message' },
  selectFile: { title: strings.SelectFile, icon: 'file', picker: 'file', goesTo: 'message' },
  uploadImage: { title: strings.UploadImageToMediaLibrary, picker: 'photo', ...upload },
  uploadVideo: { title: strings.UploadVideoToMediaLibrary, picker: 'video', ...upload },
  uploadFile: { title: strings.UploadFileToMediaLibrary, picker: 'file', ...upload },
} satisfies Record<string, Row>

export type FileOption = keyof typeof FILE_OPTIONS

export const SELECT_OPTIONS = ['selectImage', 'selectVideo', 'selectFile'] as const
export const UPLOAD_OPTIONS = ['uploadImage', 'uploadVideo', 'uploadFile'] as const
export const CHAT_OPTIONS = ['takePhoto', ...SELECT_OPTIONS, ...UPLOAD_OPTIONS] as const

/** Shows an error when a device feature such as the camera fails, or when the user hasn't allowed the app to use it. */
export function failOnDevice(error: unknown) {
  if (error instanceof NotPermitted) showProblem(`Please allow ${strings.AppName} to use your ${error.facility}.`)
  else fail(error)
}

/** The rows of an `Options` sheet. Each row opens a picker and calls `onPicked` with the chosen file. */
export const fileOptionRows = (
  options: readonly FileOption[],
  onPicked: (file: LocalFile, goesTo: Row['goesTo']) => void,
) =>
  options
    .map((option): Row => FILE_OPTIONS[option])
    .map(({ title, icon, picker, goesTo }, index, rows) => ({
      title,
      icon,
      startsGroup: goesTo !== rows[index - 1]?.goesTo,
      run: () => void pickFile(picker).then((file) => file && onPicked(file, goesTo), failOnDevice),
    }))
