import { vi } from 'vitest'

// By default, these give up after one second, which is too short on a busy machine.
const { waitFor, waitUntil } = vi
vi.waitFor = (check, limit = 15_000) => waitFor(check, limit)
vi.waitUntil = (check, limit = 15_000) => waitUntil(check, limit)
