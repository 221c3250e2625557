import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'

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

type Signal<T> = Pick<ReturnType<typeof signal<T>>, 'subscribe' | 'get'>

/** Returns the signal's current value, and rerenders the component when it changes. */
export const useSignal = <T>({ subscribe, get }: Signal<T>) => useSyncExternalStore(subscribe, get, get)

/** Runs whenever the signal is set. Doesn't rerender the component. */
export function useOnSignal<T>({ subscribe, get }: Signal<T>, run: (value: T) => void) {
  const onChange = useEffectEvent(run)
  useEffect(() => subscribe(() => onChange(get())), [subscribe, get])
}
