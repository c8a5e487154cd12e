import { logger, LogLevel } from '@/kernel/logger'

/** Logs the error of a background reload. The player isn't told, since the old data stay on the screen. */
export const logFailure = (error: unknown) => logger.log(LogLevel.w, `Wallet: ${String(error)}`)
