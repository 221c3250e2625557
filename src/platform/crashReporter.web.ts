/** The browser build is for developers, so errors are only logged to the console. */
export function startCrashReporter(_dsn: string) {}

export const reportCrash = (line: string, error: Error) => console.warn(line, error.stack)
