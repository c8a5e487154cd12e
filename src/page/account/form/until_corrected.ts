import { shallowRef } from 'vue'

/**
 * Like `oneAtATime()`, for a form that the player can correct while the server still checks it. The corrected form can be
 * sent at once. `entries` returns all that he has typed.
 */
export function untilCorrected(entries: () => string) {
  const sent = shallowRef<string | null>(null)
  const isBusy = () => sent.value === entries()
  const run = async (work: () => Promise<unknown>) => {
    if (isBusy()) return
    const mine = (sent.value = entries())
    try {
      await work()
    } finally {
      if (sent.value === mine) sent.value = null
    }
  }
  return Object.defineProperty(run, 'busy', { get: isBusy }) as typeof run & { readonly busy: boolean }
}
