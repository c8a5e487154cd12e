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

  /** For the developer's eyes only: a burst of pushes would spend most of its time here. */
  logs(text: string) {
    if (import.meta.env.DEV) console.debug(` ${text}`)
  }
}

export const logger = Logger.getInstance()

type Reporter = (error: unknown) => void
let reporter: Reporter = (error) => logger.log(LogLevel.e, String((error as Error)?.stack ?? error))

/** Start-up says where errors go that nobody caught. */
export const setErrorReporter = (report: Reporter) => (reporter = report)
export const reportError = (error: unknown) => reporter(error)
