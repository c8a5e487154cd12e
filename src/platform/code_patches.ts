import { registerPlugin } from '@capacitor/core'

/**
 * Patches of the app's code. They take effect at the next start. The native side only accepts patches that are signed
 * with this build's key.
 */
interface CodePatches {
  /** The numbers of the running patch and of the one that the next start will run; 0 if there is none. */
  numbers(): Promise<{ running: number; next: number }>
  isNewPatchAvailable(): Promise<{ available: boolean }>
  downloadPatch(): Promise<void>
}

const patches = registerPlugin<CodePatches>('CodePatches')
const numbers = () => patches.numbers().catch(() => ({ running: 0, next: 0 }))

/**
 * The patches of the app's code. In a build without the app's native code, such as in a browser, there are never any.
 */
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
