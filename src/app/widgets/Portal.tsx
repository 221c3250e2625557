import { NavigationContext, NavigationRouteContext } from '@react-navigation/native'
import { Component, createContext, useContext, useId, useLayoutEffect, useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { MasterPane } from '@/app/navigation/go'
import { signal, useSignal } from '@/app/signal'

const layers = signal<{ id: string; content: ReactNode }[]>([])

/** The layer in which something is drawn; none for the screens. */
export const LayerId = createContext<string | undefined>(undefined)

export const topLayer = () => layers.get().at(-1)?.id

/** Draws nothing once its children have thrown, and hands the error over. */
class Catching extends Component<{ onError: (error: unknown) => void; children: ReactNode }, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError = () => ({ hasFailed: true })

  componentDidCatch(error: unknown) {
    this.props.onError(error)
  }

  render() {
    return this.state.hasFailed ? null : this.props.children
  }
}

/**
 * Draws its children above the screens; they still know the screen that they belong to. They are drawn right
 * after the calling component, before the next key: a field that got its text later would lose what is typed quickly.
 */
export function Portal({ children }: { children: ReactNode }) {
  const id = useId()
  const navigation = useContext(NavigationContext)
  const route = useContext(NavigationRouteContext)
  const pane = useContext(MasterPane)
  const [failure, setFailure] = useState<{ error: unknown }>()

  useLayoutEffect(() => {
    const content = (
      <NavigationContext value={navigation}>
        <NavigationRouteContext value={route}>
          <MasterPane value={pane}>
            <Catching onError={(error) => setFailure({ error })}>{children}</Catching>
          </MasterPane>
        </NavigationRouteContext>
      </NavigationContext>
    )
    const layer = { id, content }
    const shown = layers.get()
    const isNew = !shown.some((other) => other.id === id)
    layers.set(isNew ? [...shown, layer] : shown.map((other) => (other.id === id ? layer : other)))
  }, [id, children, navigation, route, pane])
  useLayoutEffect(() => () => layers.set(layers.get().filter((layer) => layer.id !== id)), [id])
  // It is the calling screen that fails, not the app.
  if (failure) throw failure.error
  return null
}

/** Keeps screen readers out of a view that is covered. Browsers know neither; there a dialog says that it is modal. */
export const unread = (isCovered: boolean) =>
  ({
    accessibilityElementsHidden: isCovered,
    importantForAccessibility: isCovered ? 'no-hide-descendants' : 'auto',
  }) as const

/** The screens and what stands above them. The newest layer is on top, and screen readers read no other. */
export function PortalHost({ children }: { children: ReactNode }) {
  const shown = useSignal(layers)
  return (
    <>
      <View collapsable={false} style={styles.screens} {...unread(shown.length > 0)}>
        {children}
      </View>
      {shown.map(({ id, content }, index) => (
        <View key={id} collapsable={false} style={StyleSheet.absoluteFill} {...unread(index < shown.length - 1)}>
          <LayerId value={id}>{content}</LayerId>
        </View>
      ))}
    </>
  )
}

const styles = StyleSheet.create({ screens: { flex: 1 } })
