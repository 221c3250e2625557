import { reportCrash } from '@/platform/crashReporter'
import { log } from './log'

/** Tells the developers of a failure, under the name of the screen on which it happened. */
export function submitError(message: string, error: unknown, screenName: string) {
  const line = `${screenName}: ${message}`
  log(line)
  reportCrash(line, error instanceof Error ? error : new Error(message))
}
