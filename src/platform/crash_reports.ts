import { registerPlugin } from '@capacitor/core'

interface CrashReports {
  recordException(report: { message: string; stack: string; fatal: boolean }): Promise<void>
}

const crashReports = registerPlugin<CrashReports>('CrashReports')

/** Sends an error to the crash service. Throws if this build has none. */
export async function recordCrash(error: unknown) {
  const { message, stack = '' } = error instanceof Error ? error : new Error(String(error))
  await crashReports.recordException({ message, stack, fatal: false })
}
