import { signal } from './signal'

export type ToastPosition = 'TOP' | 'CENTER' | 'BOTTOM'
export type Toast = { id: number; text: string; position: ToastPosition; isProblem: boolean }

export const toast = signal<Toast | undefined>(undefined)

let hiding: ReturnType<typeof setTimeout>

type ToastOptions = { durationMs?: number; position?: ToastPosition; isProblem?: boolean }

/** Says something for a moment, above everything else. A blank text says nothing. */
export function showToast(
  text?: string | null,
  { durationMs, position = 'BOTTOM', isProblem = false }: ToastOptions = {},
) {
  if (!text?.trim()) return
  clearTimeout(hiding)
  toast.set({ id: (toast.get()?.id ?? 0) + 1, text, position, isProblem })
  hiding = setTimeout(() => toast.set(undefined), durationMs || 2500)
}

/** The same for what went wrong or is missing. */
export const showProblem = (text?: string | null, options?: ToastOptions) =>
  showToast(text, { ...options, isProblem: true })

/** What went wrong at the last try isn't said of the next. */
export const hideProblem = () => void (toast.get()?.isProblem && toast.set(undefined))
