/** The person, or whoever manages the device, has not allowed what an action needs. */
export class NotPermitted extends Error {
  constructor(readonly facility: 'camera' | 'photos') {
    super(`No access to the ${facility}`)
  }
}
