import { act } from '@testing-library/react-native'

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/** A list goes on drawing for a frame or two after its rows are there. */
export const settle = () => act(() => nextFrame().then(nextFrame))
