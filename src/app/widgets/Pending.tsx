import { createContext } from 'react'
import type { ViewProps } from 'react-native'
import Animated from 'react-native-reanimated'
import { useIsPainted } from '@/app/afterPaint'
import { motion } from '@/app/theme'

/** Whether a control stands in pending content. It is then disabled. */
export const IsPending = createContext(false)

/**
 * Content that can lack the user's last change. While `isPending`, until it has been refetched, nothing in it can be
 * pressed. It is also dimmed, but so slowly that a quick refetch isn't noticed.
 */
export function Pending({ isPending = false, style, ...view }: ViewProps & { isPending?: boolean }) {
  // Content that is already pending when it appears isn't dimmed in its first frame, so that it fades as well.
  const isDimmed = useIsPainted(isPending) && isPending
  return (
    <IsPending value={isPending}>
      <Animated.View
        {...view}
        aria-busy={isPending}
        style={[style, isPending && locked, isDimmed ? dimmed : undimmed]}
      />
    </IsPending>
  )
}

const locked = { pointerEvents: 'none' } as const
const fades = { transitionProperty: 'opacity', transitionTimingFunction: 'ease-in' } as const
const dimmed = { ...fades, opacity: 0.5, transitionDuration: 600 } as const
const undimmed = { ...fades, opacity: 1, transitionDuration: motion.fade } as const
