import { useSharedValue } from 'react-native-reanimated'

/**
 * How fast a drag ended. The system's estimate is a curve through the last touches, which points backwards for a
 * finger that only slowed down: it counts only where the finger did last move that way.
 */
export function useFling() {
  const heading = useSharedValue(0)
  const follow = (change: number) => {
    'worklet'
    if (change !== 0) heading.set(Math.sign(change))
  }
  const speedOf = (velocity: number) => {
    'worklet'
    return Math.sign(velocity) === heading.get() ? velocity : 0
  }
  return { follow, speedOf }
}
