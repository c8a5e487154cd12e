import { expect } from 'vitest'
import type { Phone } from './phone'

/** Starts the app anew, as soon as the phone has written down who plays. */
export async function restart({ page, context }: Phone) {
  const kept = async () => JSON.stringify(await context.storageState({ indexedDB: true }))
  await expect.poll(kept, { timeout: 15_000 }).toContain('"user_data"')
  await page.reload()
}
