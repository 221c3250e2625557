/** The browser build is for developers: its reports stand in the console. */
export function startCrashReporter(_dsn: string) {}

export const reportCrash = (line: string, error: Error) => console.warn(line, error.stack)
