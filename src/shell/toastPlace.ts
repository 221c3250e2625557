import type { LayoutRectangle as Box } from 'react-native'

const GAP = 8

const shared = (start: number, length: number, otherStart: number, otherLength: number) =>
  Math.max(0, Math.min(start + length, otherStart + otherLength) - Math.max(start, otherStart))

/** How far a toast rises from the bottom of its room: to the lowest free place, or the one where it covers least. */
export function liftOf(toast: Pick<Box, 'width' | 'height'>, room: Box, needed: Box[]) {
  const left = room.x + (room.width - toast.width) / 2
  const lowest = room.y + room.height - toast.height
  const inTheWay = needed.filter(({ x, width }) => shared(left, toast.width, x, width) > 0)
  const covered = (top: number) =>
    inTheWay.reduce((sum, { y, height }) => sum + shared(top, toast.height, y, height), 0)

  const [best = lowest] = [lowest, ...inTheWay.map(({ y }) => y - GAP - toast.height), room.y]
    .filter((top) => top >= room.y && top <= lowest)
    .sort((one, other) => covered(one) - covered(other) || other - one)
  return lowest - best
}
