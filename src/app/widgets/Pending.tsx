import { createContext } from 'react'
import { StyleSheet, View, type ViewProps } from 'react-native'

/** Whether a control stands in pending content. It is then disabled. */
export const IsPending = createContext(false)

/**
 * Content that can lack the user's last change. While `isPending`, until it has been refetched, it is dimmed, and nothing
 * in it can be pressed.
 */
export const Pending = ({ isPending = false, style, ...view }: ViewProps & { isPending?: boolean }) => (
  <IsPending value={isPending}>
    <View {...view} aria-busy={isPending} style={[style, isPending && styles.pending]} />
  </IsPending>
)

const styles = StyleSheet.create({ pending: { opacity: 0.5, pointerEvents: 'none' } })
