/** Thrown when the user, or the device's administrator, doesn't allow what an action needs. */
export class NotPermitted extends Error {
  constructor(readonly facility: 'camera' | 'microphone' | 'photos') {
    super(`No access to the ${facility}`)
  }
}

type Answer = Promise<{ granted: boolean }>

/**
 * Requests a permission only when the app doesn't have it yet. On Android 15 and older every request pauses the app,
 * even for a permission that was granted long ago, and a pause stops the recorder.
 */
export const isGranted = async (check: () => Answer, request: () => Answer) =>
  (await check()).granted || (await request()).granted
