import { createContext } from 'react'
import type { ViewProps } from 'react-native'
import Animated from 'react-native-reanimated'
import { motion } from '@/app/theme'

/** Whether a control stands in pending content. It is then disabled. */
export const IsPending = createContext(false)

/**
 * Content that can lack the user's last change. While `isPending`, until it has been refetched, nothing in it can be
 * pressed. It is also dimmed, but so slowly that a quick refetch isn't noticed.
 */
export const Pending = ({ isPending = false, style, ...view }: ViewProps & { isPending?: boolean }) => (
  <IsPending value={isPending}>
    <Animated.View {...view} aria-busy={isPending} style={[style, isPending ? pending : current]} />
  </IsPending>
)

const fades = { transitionProperty: 'opacity', transitionTimingFunction: 'ease-in' } as const
const current = { ...fades, opacity: 1, transitionDuration: motion.fade } as const
const pending = { ...fades, opacity: 0.5, transitionDuration: 600, pointerEvents: 'none' } as const
