import { setWithLimit } from '#common/core/setWithLimit.ts'
import { tooMuchWritten } from '#server/core/errors.ts'
import { diskFull } from '#server/core/files/errors.ts'

/** Far more than anybody writes within a day. */
const MOST = 2 * 2 ** 30
/** So much of what is free one account gets within a day, and all of one network together: others then still have room. */
const SHARE = { account: 1 / 20, network: 1 / 4 }
/** Everybody can write this, however little is left. */
const LEAST = 5 * 2 ** 20
const DAY_MS = 86_400_000
const MOST_KNOWN = 20_000

interface Writer {
  account?: string
  network?: string
}

interface Limits {
  most?: number
  /** How many bytes the database can still take. */
  findFree?: () => number
  now?: () => number
}

/**
 * Counts how much each account sends and stores within a day. What people write stays in the database, earlier versions too, and could
 * fill the disk. It counts in memory: servers that share a database do so by themselves.
 */
export function limitWords({ most = MOST, findFree = () => Infinity, now = Date.now }: Limits = {}) {
  const written = new Map<string, number>()
  let day = 0
  const sharesOf = (writer: Writer) =>
    (['account', 'network'] as const).flatMap(kind => (writer[kind] ? { key: writer[kind], share: SHARE[kind] } : []))

  /** What was stored in somebody's name, also without their having sent that much. */
  function note(writer: Writer, bytes: number) {
    for (const { key } of sharesOf(writer)) setWithLimit(written, key, (written.get(key) ?? 0) + bytes, MOST_KNOWN)
  }
  /** Refuses what would be too much. */
  function count(writer: Writer, bytes: number) {
    const today = Math.floor(now() / DAY_MS)
    if (today !== day) written.clear()
    day = today
    const free = findFree()
    const isFull = free * SHARE.account <= LEAST // and will be tomorrow
    for (const { key, share } of sharesOf(writer)) {
      const all = (written.get(key) ?? 0) + bytes
      if (all > Math.max(LEAST, free * share) || (key === writer.account && all > most))
        throw isFull ? diskFull() : tooMuchWritten()
    }
    note(writer, bytes)
  }
  return { count, note }
}
export type LimitWords = ReturnType<typeof limitWords>
