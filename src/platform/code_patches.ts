import { registerPlugin } from '@capacitor/core'

/**
 * Patches of the app's code, each in force from the next start on. The native side takes none that is not signed
 * with the key of this build.
 */
interface CodePatches {
  /** Zero where none is in force. */
  numbers(): Promise<{ running: number; next: number }>
  isNewPatchAvailable(): Promise<{ available: boolean }>
  downloadPatch(): Promise<void>
}

const patches = registerPlugin<CodePatches>('CodePatches')
const numbers = () => patches.numbers().catch(() => ({ running: 0, next: 0 }))

/** A build without the native side has no patches. */
export const codePatches = {
  running: async () => (await numbers()).running,
  next: async () => (await numbers()).next,
  isNewPatchAvailable: () =>
    patches.isNewPatchAvailable().then(
      ({ available }) => available,
      () => false,
    ),
  downloadPatch: () => patches.downloadPatch(),
}
