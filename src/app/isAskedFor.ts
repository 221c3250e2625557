import { signal } from './signal'

/**
 * Whether the user has asked for what loads now. After a successful write, the app loads by itself until the user does
 * something again. If that fails, no error message appears: it would look as if the write had failed. The place where the
 * data is missing shows the failure anyway.
 */
export const isAskedFor = signal(true)

/** Wraps what runs when the user presses, types or pulls something. */
export const askingFor =
  <Args extends unknown[], Result>(run: (...args: Args) => Result) =>
  (...args: Args) => {
    isAskedFor.set(true)
    return run(...args)
  }
