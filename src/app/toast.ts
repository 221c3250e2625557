import { signal } from './signal'

export type ToastPosition = 'TOP' | 'CENTER' | 'BOTTOM'
export type Toast = { id: number; text: string; position: ToastPosition; isProblem: boolean }

export const toast = signal<Toast | undefined>(undefined)

let hiding: ReturnType<typeof setTimeout>

type ToastOptions = { durationMs?: number; position?: ToastPosition; isProblem?: boolean }

/** Shows a message for a short time, above everything else. Does nothing if the text is blank. */
export function showToast(
  text?: string | null,
  { durationMs, position = 'BOTTOM', isProblem = false }: ToastOptions = {},
) {
  if (!text?.trim()) return
  clearTimeout(hiding)
  toast.set({ id: (toast.get()?.id ?? 0) + 1, text, position, isProblem })
  hiding = setTimeout(() => toast.set(undefined), durationMs || 2500)
}

/** Like `showToast`, in the style for errors and missing input. */
export const showProblem = (text?: string | null, options?: ToastOptions) =>
  showToast(text, { ...options, isProblem: true })

/** Hides an error message that is still visible, for example when the user tries again. */
export const hideProblem = () => void (toast.get()?.isProblem && toast.set(undefined))
