import { useSyncExternalStore } from 'react'

/**
 * A small observable value, for state that is set outside of components and shown by one or two of them: toasts,
 * dialogs, the busy overlay.
 */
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

/** Returns the signal's current value, and rerenders the component when it changes. */
export const useSignal = <T>({ subscribe, get }: Pick<ReturnType<typeof signal<T>>, 'subscribe' | 'get'>) =>
  useSyncExternalStore(subscribe, get, get)
