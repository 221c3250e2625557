import { act, renderHook } from '@testing-library/react-native'
import { useAfterPaint } from './afterPaint'

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

it('follows a value that changes in every frame, and ends with the last one', () => {
  const { result, rerender } = renderHook(useAfterPaint<number>, { initialProps: 0 })
  for (let value = 1; value <= 20; value++) {
    rerender(value)
    expect(result.current).toBeLessThan(value)
    act(() => jest.runOnlyPendingTimers())
    expect(result.current).toBeGreaterThan(value - 3)
  }
  act(() => jest.runAllTimers())
  expect(result.current).toBe(20)
})
