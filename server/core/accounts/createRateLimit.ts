import { setWithLimit } from '#common/core/setWithLimit.ts'
import { tooManyAttempts } from '#server/core/accounts/errors.ts'

const QUARTER_HOUR_MS = 900_000
/** Of more addresses than that it forgets those that have asked the longest ago. */
const MOST_KNOWN = 20_000

export interface RateLimit {
  /** So often from one address in a quarter of an hour, or in this time. */
  most: number
  ms?: number
  /** And from all together, for what fills the disk. Whoever has many addresses can close that to everybody. */
  ofAll?: number
}

/** Counts how often something is asked for, in memory: servers that share a database count by themselves. */
export function createRateLimit({ most, ms = QUARTER_HOUR_MS, ofAll = Infinity }: RateLimit, now = Date.now) {
  const counts = new Map<string, number>()
  let start = 0
  let all = 0
  return (address: string) => {
    if (now() - start >= ms) {
      counts.clear()
      all = 0
      start = now()
    }
    const one = counts.get(address) ?? 0
    if (one >= most || all >= ofAll) throw tooManyAttempts()
    setWithLimit(counts, address, one + 1, MOST_KNOWN)
    all++
  }
}
