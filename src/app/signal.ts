import { useSyncExternalStore } from 'react'

/** A value that code outside screens sets and one or two components show: toasts, questions, the busy overlay. */
export function signal<T>(initial: T) {
  let value = initial
  const listeners = new Set<() => void>()
  return {
    get: () => value,
    set(next: T) {
      value = next
      listeners.forEach((listener) => listener())
    },
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
}

/** The present value; draws again when it changes. */
export const useSignal = <T>({ subscribe, get }: Pick<ReturnType<typeof signal<T>>, 'subscribe' | 'get'>) =>
  useSyncExternalStore(subscribe, get, get)
