import { registerPlugin } from '@capacitor/core'
import { isNative } from './native'

interface CrashReports {
  recordException(report: { message: string; stack: string; fatal: boolean }): Promise<void>
}

/** Records an error with the crash service, or nothing where the build has none. */
export type CrashReporter = (error: unknown) => void

export async function startCrashReports(): Promise<CrashReporter | null> {
  if (!isNative) return null
  const plugin = registerPlugin<CrashReports>('CrashReports')
  // A package without the native side refuses the first call.
  const record = (error: unknown) => {
    const { message, stack } = error instanceof Error ? error : new Error(String(error))
    return plugin.recordException({ message, stack: stack ?? '', fatal: false })
  }
  await record('start')
  return (error) => void record(error).catch(() => {})
}
