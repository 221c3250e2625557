/** The server's no, in words for the user. The app shows them as they are. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 'error',
  ) {
    super(message)
  }
}

/** A request that the app should never send. Its words are for us, and never repeat a value that was sent. */
export class WrongRequest extends Error {
  constructor(
    message: string,
    readonly code: 400 | 401 | 403 | 404 | 405 | 413 = 400,
  ) {
    super(message)
  }
}
