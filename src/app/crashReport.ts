import { reportCrash } from '@/platform/crashReporter'
import { log } from './log'

/** Sends an error to the crash reporter, together with the name of the screen on which it happened. */
export function submitError(message: string, error: unknown, screenName: string) {
  const line = `${screenName}: ${message}`
  log(line)
  reportCrash(line, error instanceof Error ? error : new Error(message))
}
