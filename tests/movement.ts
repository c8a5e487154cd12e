import { afterAll, beforeAll } from 'vitest'
import { cdp } from 'vitest/browser'

const devTools = () => cdp() as unknown as { send(method: string, params: unknown): Promise<void> }

/** Whether the player has asked the system for less movement. */
export const wantLess = (isWanted: boolean) =>
  devTools().send('Emulation.setEmulatedMedia', {
    features: [{ name: 'prefers-reduced-motion', value: isWanted ? 'reduce' : 'no-preference' }],
  })

/** For tests of what moves. All others do with less, so that pages stand at once. */
export function useMovement() {
  beforeAll(() => wantLess(false))
  afterAll(() => wantLess(true))
}
