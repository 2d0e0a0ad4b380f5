const QUIET_MS = 60_000
let last = -QUIET_MS

/** By PostgreSQL's codes. */
const isGone = ({ code = '', message = '' }: { code?: string; message?: string }) =>
  /^(57P|08)/.test(code) || message.startsWith('Connection terminated')

/** Writes into the log that something has failed. If that is because the database is gone, it says so once for all that fails. */
export function report(what: string, error: unknown) {
  if (!isGone(Object(error))) return console.error(what, error)
  if (performance.now() - last < QUIET_MS) return
  last = performance.now()
  console.error(`The database is gone: ${(error as Error).message}`)
}
