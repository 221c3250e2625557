import { toastOffset } from './toastPlace'

const room = { x: 0, y: 0, width: 800, height: 600 }
const bar = (y: number, height: number, x = 0, width = 800) => ({ x, y, width, height })

it.each([
  ['stays at the bottom of an empty screen', [], 0],
  ['moves above the tab bar and the composer', [bar(540, 60), bar(480, 60)], 128],
  ['stays below a button if there is room', [bar(400, 48)], 0],
  ['ignores a button beside it', [bar(540, 60, 0, 150)], 0],
  ['moves to the top if a sheet leaves no room', [bar(20, 580)], 550],
])('a toast %s', (_story, needed, lift) => {
  expect(toastOffset({ width: 400, height: 50 }, room, needed)).toBe(lift)
})
