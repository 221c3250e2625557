import { NavigationContext } from '@react-navigation/native'
import { useContext, useEffect, useRef } from 'react'
import { StyleSheet, View, type LayoutRectangle, type ViewProps } from 'react-native'
import { signal } from '@/app/signal'
import { LayerId, topLayer } from './Portal'

/** Functions that return the views that toasts must not cover, or null while a view isn't reachable. */
export const keptClear = signal<(() => View | null)[]>([])

/**
 * Returns a ref for a view that toasts must not cover, because the user needs it next: a header, or a form's button.
 */
export function useKeepClear() {
  const view = useRef<View>(null)
  const navigation = useContext(NavigationContext)
  const layer = useContext(LayerId)

  useEffect(() => {
    const reachable = () => (layer === topLayer() && navigation?.isFocused() !== false ? view.current : null)
    keptClear.set([...keptClear.get(), reachable])
    return () => keptClear.set(keptClear.get().filter((other) => other !== reachable))
  }, [layer, navigation])

  return view
}

/** A view that toasts don't cover. */
export function KeepClear(props: ViewProps) {
  const view = useKeepClear()
  return <View ref={view} collapsable={false} {...props} />
}

/** Keeps toasts from covering the parent view. Used in an invalid field, which the toast is about. */
export const KeepParentClear = () => <KeepClear style={styles.over} />

/** Call this after scrolling: a visible toast then looks for a free position again. */
export const keptClearMoved = () => keptClear.set([...keptClear.get()])

export const placeOf = (view: Pick<View, 'measureInWindow'>) =>
  new Promise<LayoutRectangle>((resolve) =>
    view.measureInWindow((x, y, width, height) => resolve({ x, y, width, height })),
  )

const styles = StyleSheet.create({ over: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } })
