import { registerPlugin } from '@capacitor/core'

interface CrashReports {
  recordException(report: { message: string; stack: string; fatal: boolean }): Promise<void>
}

const crashReports = registerPlugin<CrashReports>('CrashReports')

/** Records an error with the crash service. Fails where the build has none. */
export async function recordCrash(error: unknown) {
  const { message, stack = '' } = error instanceof Error ? error : new Error(String(error))
  await crashReports.recordException({ message, stack, fatal: false })
}
