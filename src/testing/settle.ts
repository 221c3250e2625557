import { act } from '@testing-library/react-native'

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/** Waits for two frames, in which a `LongList` finishes rendering after its rows have appeared. */
export const settle = () => act(() => nextFrame().then(nextFrame))
