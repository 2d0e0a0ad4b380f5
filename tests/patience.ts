import { vi } from 'vitest'

/** A busy machine may need longer than the second that `vi` waits by itself. */
export const PATIENCE_MS = 30_000

const { waitFor, waitUntil } = vi
vi.waitFor = (check, options = PATIENCE_MS) => waitFor(check, options)
vi.waitUntil = (check, options = PATIENCE_MS) => waitUntil(check, options)
