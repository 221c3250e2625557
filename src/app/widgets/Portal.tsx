import { NavigationContext, NavigationRouteContext } from '@react-navigation/native'
import { Component, createContext, useContext, useId, useLayoutEffect, useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { MasterPane } from '@/app/navigation/go'
import { signal, useSignal } from '@/app/signal'

const layers = signal<{ id: string; content: ReactNode }[]>([])

/** The id of the layer that contains a component. Undefined for components of a screen. */
export const LayerId = createContext<string | undefined>(undefined)

export const topLayer = () => layers.get().at(-1)?.id

/** An error boundary that renders nothing after an error and passes the error to `onError`. */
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
 * Renders its children above all screens, with the navigation context of the calling screen. This happens in a layout
 * effect, so that a text field gets its new value before the next key press. Otherwise it would lose letters when the
 * user types quickly.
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
  // Throws the error in the calling screen, so that the rest of the app keeps working.
  if (failure) throw failure.error
  return null
}

/**
 * Hides a covered view from screen readers. These props have no effect in browsers, where `aria-modal` on the dialog
 * does the same.
 */
export const hiddenFromScreenReaders = (isCovered: boolean) =>
  ({
    accessibilityElementsHidden: isCovered,
    importantForAccessibility: isCovered ? 'no-hide-descendants' : 'auto',
  }) as const

/** Renders the screens and the layers above them. The newest layer is on top, and screen readers read only that one. */
export function PortalHost({ children }: { children: ReactNode }) {
  const shown = useSignal(layers)
  return (
    <>
      <View collapsable={false} style={styles.screens} {...hiddenFromScreenReaders(shown.length > 0)}>
        {children}
      </View>
      {shown.map(({ id, content }, index) => (
        <View
          key={id}
          collapsable={false}
          style={StyleSheet.absoluteFill}
          {...hiddenFromScreenReaders(index < shown.length - 1)}
        >
          <LayerId value={id}>{content}</LayerId>
        </View>
      ))}
    </>
  )
}

const styles = StyleSheet.create({ screens: { flex: 1 } })
