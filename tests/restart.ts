import { expect } from 'vitest'
import type { Phone } from './phone'

/** Restarts the app, as soon as it has stored who is logged in. */
export async function restart({ page, context }: Phone) {
  const kept = async () => JSON.stringify(await context.storageState({ indexedDB: true }))
  await expect.poll(kept, { timeout: 15_000 }).toContain('"user_data"')
  await page.reload()
}
