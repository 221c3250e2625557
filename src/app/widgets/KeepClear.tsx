import { NavigationContext } from '@react-navigation/native'
import { useContext, useEffect, useRef } from 'react'
import { StyleSheet, View, type LayoutRectangle, type ViewProps } from 'react-native'
import { signal } from '@/app/signal'
import { LayerId, topLayer } from './Portal'

/** Each gives its view for as long as that can be reached. */
export const keptClear = signal<(() => View | null)[]>([])

/** A ref for what is needed next, such as a bar or a form's button: toasts stay off it. */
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

/** A view that toasts stay off. */
export function KeepClear(props: ViewProps) {
  const view = useKeepClear()
  return <View ref={view} collapsable={false} {...props} />
}

/** Keeps toasts off the view that it stands in: a refused field is what the toast is about. */
export const KeepParentClear = () => <KeepClear style={styles.over} />

/** After a scroll, a toast looks for its place again. */
export const keptClearMoved = () => keptClear.set([...keptClear.get()])

export const placeOf = (view: Pick<View, 'measureInWindow'>) =>
  new Promise<LayoutRectangle>((resolve) =>
    view.measureInWindow((x, y, width, height) => resolve({ x, y, width, height })),
  )

const styles = StyleSheet.create({ over: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } })
