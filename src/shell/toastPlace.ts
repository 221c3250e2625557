import type { LayoutRectangle as Box } from 'react-native'

const GAP = 8

/** The length that two ranges have in common */
const overlap = (start: number, length: number, otherStart: number, otherLength: number) =>
  Math.max(0, Math.min(start + length, otherStart + otherLength) - Math.max(start, otherStart))

/**
 * How far a toast must move up from the bottom of `room`, so that it doesn't cover the boxes in `needed`, such as
 * buttons and text fields. If there is no free place, it goes where it covers the least of them.
 */
export function toastOffset(toast: Pick<Box, 'width' | 'height'>, room: Box, needed: Box[]) {
  const left = room.x + (room.width - toast.width) / 2
  const lowest = room.y + room.height - toast.height
  const inTheWay = needed.filter(({ x, width }) => overlap(left, toast.width, x, width) > 0)
  const covered = (top: number) =>
    inTheWay.reduce((sum, { y, height }) => sum + overlap(top, toast.height, y, height), 0)

  const [best = lowest] = [lowest, ...inTheWay.map(({ y }) => y - GAP - toast.height), room.y]
    .filter((top) => top >= room.y && top <= lowest)
    .sort((one, other) => covered(one) - covered(other) || other - one)
  return lowest - best
}
