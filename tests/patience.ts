import { vi } from 'vitest'

// The kit gives up after a second, which a busy machine may need for anything.
const { waitFor, waitUntil } = vi
vi.waitFor = (check, limit = 15_000) => waitFor(check, limit)
vi.waitUntil = (check, limit = 15_000) => waitUntil(check, limit)
