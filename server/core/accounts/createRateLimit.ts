import { setWithLimit } from '#common/core/setWithLimit.ts'
import { tooManyAttempts } from '#server/core/accounts/errors.ts'
import { networkOf } from '#server/core/networkOf.ts'

const QUARTER_HOUR_MS = 900_000
/** Of more addresses than that it forgets those that have asked the longest ago. */
const MOST_KNOWN = 20_000

export interface RateLimit {
  /** So often from one address in a quarter of an hour, or in this time. */
  most: number
  ms?: number
}

/**
 * Counts how often something is asked for, in memory: servers that share a database count by themselves. What counts only once it was
 * done is asked for with `check` before, and counted with `note` after that.
 */
export function createRateLimit({ most, ms = QUARTER_HOUR_MS }: RateLimit, now = Date.now) {
  const counts = new Map<string, number>()
  let start = 0
  const countOf = (address: string) => {
    if (now() - start >= ms) {
      counts.clear()
      start = now()
    }
    return counts.get(networkOf(address)) ?? 0
  }
  const check = (address: string) => {
    if (countOf(address) >= most) throw tooManyAttempts()
  }
  const note = (address: string) => setWithLimit(counts, networkOf(address), countOf(address) + 1, MOST_KNOWN)
  const count = (address: string) => {
    check(address)
    note(address)
  }
  return Object.assign(count, { check, note })
}
