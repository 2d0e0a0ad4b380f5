import { setWithLimit } from '#common/core/setWithLimit.ts'

const MOST_KNOWN = 50_000

/**
 * Counts how often something happens for a key within some time, in memory: servers that share a database count by themselves. False once
 * it was too often.
 */
export function countInWindow(windowMs: number, now = Date.now) {
  const counts = new Map<string, { count: number; since: number }>()
  return (key: string, most: number) => {
    const known = counts.get(key)
    const current = known && now() - known.since < windowMs ? known : { count: 0, since: now() }
    if (current.count >= most) return false
    setWithLimit(counts, key, { ...current, count: current.count + 1 }, MOST_KNOWN)
    return true
  }
}
