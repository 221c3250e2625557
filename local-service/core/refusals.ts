/** The server refuses a request. The message is for the user, and the app shows it unchanged. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 'error',
  ) {
    super(message)
  }
}

/** A request that the app should never send. The message is for developers, and is logged, so it has no sent values. */
export class WrongRequest extends Error {
  constructor(
    message: string,
    readonly code: 400 | 401 | 403 | 404 | 405 | 413 = 400,
  ) {
    super(message)
  }
}
