import type { PresenceEntry } from '#common/people/functions.ts'
import type { Queries } from '#server/core/database/database.ts'
import { report } from '#server/core/report.ts'

const RENEWAL_MS = 30_000
const isHere = `is_open and seen > now() - interval '65 s'`

/** As `activeSession` has it. */
const isFocused = `account.doc#>>'{focus,session,id}' is not null and account.doc#>>'{focus,session,endedAt}' is null
  and coalesce((account.doc#>>'{focus,session,endsAt}')::timestamptz > now(), true)`

/** Notes who has an open connection to this server process. A person can have several: tabs, and devices. */
export function openPresence({ query }: Queries) {
  const server = crypto.randomUUID()
  const connections = new Map<string, number>()
  let last: Promise<unknown> = Promise.resolve()
  let isClosed = false

  /** One after the other, or a person who reloads the page could seem to have left. */
  const note = (sql: string, ...values: string[]) => {
    last = last.then(() => query(sql, [server, ...values])).catch(error => report('Lost a presence:', error))
    return last
  }
  const renewal = setInterval(() => {
    if (connections.size) void note('update presence set seen = now() where server = $1 and is_open')
  }, RENEWAL_MS).unref()

  return {
    enter(account: string) {
      const count = connections.get(account) ?? 0
      connections.set(account, count + 1)
      if (count) return
      void note(`delete from presence where account = $2 and server <> $1 and not (${isHere})`, account)
      void note(
        `insert into presence (server, account) values ($1, $2)
        on conflict (account, server) do update set is_open = true, seen = now()`,
        account,
      )
    },

    leave(account: string) {
      if (isClosed) return
      const count = connections.get(account)! - 1
      if (count) connections.set(account, count)
      else {
        connections.delete(account)
        void note('update presence set is_open = false, seen = now() where server = $1 and account = $2', account)
      }
    },

    close() {
      isClosed = true
      clearInterval(renewal)
      return note('update presence set is_open = false, seen = now() where server = $1 and is_open')
    },
  }
}

/** Until when somebody had the application open, as far as the database knows. A process that was killed had renewed that a while ago. */
export async function readLastVisit({ query }: Queries) {
  const [last] = await query<{ time: number }>(
    `select extract(epoch from seen + case when is_open then interval '35 s' else interval '5 s' end)::float8 * 1000 time
    from presence order by seen desc limit 1`,
  )
  return last?.time ?? 0
}

/** By address. Who has never been here is not in it. */
export async function readPresence({ query }: Queries, accounts: string[]) {
  const rows = await query<Required<PresenceEntry> & { email: string }>(
    `select email, bool_or(${isHere}) "isOnline", max(seen) "lastSeenAt", bool_or(${isFocused}) "isFocused"
    from presence join account on account.id = account where account = any($1) group by email`,
    [accounts],
  )
  const entries = rows.map(({ email, isFocused, ...entry }): [string, PresenceEntry] => [
    email,
    isFocused ? { ...entry, isFocused } : entry,
  ])
  return Object.fromEntries(entries)
}
