import { logger, LogLevel } from '@/kernel/logger'

/** For what only brings the wallet up to date: without an answer it stays as it is, and the player need not know. */
export const logFailure = (error: unknown) => logger.log(LogLevel.w, `Wallet: ${String(error)}`)
