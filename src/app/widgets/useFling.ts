import { useSharedValue } from 'react-native-reanimated'

/**
 * Returns the speed at the end of a drag. The system estimates it with a curve through the last touches, which can
 * point backwards when the finger only slowed down. The speed is therefore ignored if its direction differs from the
 * last movement.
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
