import { afterAll, beforeAll } from 'vitest'
import { cdp } from 'vitest/browser'

const devTools = () => cdp() as unknown as { send(method: string, params: unknown): Promise<void> }

/** Turns the browser's setting for reduced motion on or off. */
export const wantLess = (isWanted: boolean) =>
  devTools().send('Emulation.setEmulatedMedia', {
    features: [{ name: 'prefers-reduced-motion', value: isWanted ? 'reduce' : 'no-preference' }],
  })

/** Turns animations on for the tests of a file. All others use reduced motion, so that pages open at once. */
export function useMovement() {
  beforeAll(() => wantLess(false))
  afterAll(() => wantLess(true))
}
