import { tooManyAttempts } from '#server/core/accounts/errors.ts'

const QUARTER_HOUR_MS = 900_000

/**
 * For what anybody may send: so often from one address in a quarter of an hour, and a hundred times that from all
 * together. Servers that share a database count by themselves.
 */
export function createRateLimit(most: number, now = Date.now) {
  const counts = new Map<string, number>()
  let start = 0
  return (address: string) => {
    if (now() - start >= QUARTER_HOUR_MS) {
      counts.clear()
      start = now()
    }
    const [one = 0, all = 0] = [counts.get(address), counts.get('')]
    if (one >= most || all >= most * 100) throw tooManyAttempts()
    counts.set(address, one + 1).set('', all + 1)
  }
}
