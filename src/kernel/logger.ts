export enum LogLevel {
  d = 'DEBUG',
  i = 'INFO',
  w = 'WARNING',
  e = 'ERROR',
}

export class Logger {
  private static _instance = new Logger()

  static getInstance() {
    return Logger._instance
  }

  log(level: LogLevel, text: string) {
    const line = `[${level}] ${text}`
    if (level === LogLevel.e) console.error(line)
    else if (level === LogLevel.w) console.warn(line)
    else console.log(line)
  }

  logd(text: string) {
    this.log(LogLevel.d, ` ${text}`)
  }

  /** Logs during development only. When the server sends many messages, logging them would take most of the time. */
  logs(text: string) {
    if (import.meta.env.DEV) console.debug(` ${text}`)
  }
}

export const logger = Logger.getInstance()

type Reporter = (error: unknown) => void
let reporter: Reporter = (error) => logger.log(LogLevel.e, String((error as Error)?.stack ?? error))

/** Sets the function that receives all uncaught errors. */
export const setErrorReporter = (report: Reporter) => (reporter = report)
export const reportError = (error: unknown) => reporter(error)
