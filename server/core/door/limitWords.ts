import { setWithLimit } from '#common/core/setWithLimit.ts'
import { tooMuchWritten } from '#server/core/errors.ts'

/** Far more than anybody writes within a day, and far less than a disk holds. */
const MOST = 2 * 2 ** 30
const DAY_MS = 86_400_000
const MOST_KNOWN = 20_000

/**
 * Counts how much each account sends within a day, files aside. What people write stays in the database, earlier versions too, and
 * could fill the disk. It counts in memory: servers that share a database do so by themselves.
 */
export function limitWords(most = MOST, now = Date.now) {
  const sent = new Map<string, number>()
  let day = 0
  return (account: string, bytes: number) => {
    const today = Math.floor(now() / DAY_MS)
    if (today !== day) sent.clear()
    day = today
    const all = (sent.get(account) ?? 0) + bytes
    if (all > most) throw tooMuchWritten()
    setWithLimit(sent, account, all, MOST_KNOWN)
  }
}
