import { Fragment, useId, useLayoutEffect, type ReactNode } from 'react'
import { signal, useSignal } from '@/app/signal'

const layers = signal<{ id: string; content: ReactNode }[]>([])

/**
 * Draws its children where the `PortalHost` stands. They are drawn in the same moment as the calling component: a field
 * that got its text later would lose what is typed quickly.
 */
export function Portal({ children }: { children: ReactNode }) {
  const id = useId()
  useLayoutEffect(() => {
    const layer = { id, content: children }
    const shown = layers.get()
    const isNew = !shown.some((other) => other.id === id)
    layers.set(isNew ? [...shown, layer] : shown.map((other) => (other.id === id ? layer : other)))
  }, [id, children])
  useLayoutEffect(() => () => layers.set(layers.get().filter((layer) => layer.id !== id)), [id])
  return null
}

/** The newest layer stands on top. */
export const PortalHost = () => useSignal(layers).map(({ id, content }) => <Fragment key={id}>{content}</Fragment>)
