import { signal } from './signal'

/**
 * Whether the user has asked for what loads now, by pressing, typing or pulling a list down. After a successful write and
 * at the end of a list, the app loads by itself until they do so again. If that fails, no error message appears: it would
 * look as if the write had failed. The place where the data is missing shows the failure anyway.
 */
export const isAskedFor = signal(true)
