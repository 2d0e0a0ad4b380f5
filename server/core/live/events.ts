import type { Level } from '#common/access/reach.ts'
import type { Notice } from '#common/core/live.ts'
import type { Database, Queries, Transaction } from '#server/core/database/database.ts'
import { planOnce } from '#server/core/database/exchange.ts'
import { inTurn } from '#server/core/jobs/inTurn.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { countNamed, joinAlike } from '#server/core/live/joinAlike.ts'
import { readLastVisit } from '#server/core/live/presence.ts'
import type { Whereabouts } from '#server/core/reach/callers.ts'
import { report } from '#server/core/report.ts'

/** What happened to a record, and who may hear of it. */
export interface Change extends Notice, Whereabouts {
  /** Where it was until now: who could read it there may have to hear that it is gone. */
  before: Whereabouts & Pick<Notice, 'within'>
  /** The level that one needs to hear of it. */
  read: Level
  changesAccess: boolean
  /** Nothing but who reaches it has changed: whoever gets as far as before need not hear of that. */
  isOnlyReached?: boolean
  /** Nothing in it has changed, only what pages show beside it. */
  isBeside?: boolean
  /** So much else has changed along with it that browsers read everything in the workspace again. */
  changesAll?: boolean
}

/** A new place opens nothing but itself. */
export const isNewPlace = ({ action, place, id }: Change) => action === 'created' && place === id

/** Names of all who may have to hear of a change: its workspace, and whom it names, who may be elsewhere just now. */
export function audienceOf(changes: Change[]) {
  const names = new Set<string>()
  const add = ({ home, readers }: Whereabouts) => {
    names.add(home)
    if (readers) for (const reader of readers) names.add(reader)
  }
  for (const change of changes) {
    add(change)
    add(change.before)
  }
  return [...names]
}

const insertEvent = planOnce('insert into event (audience, changes) values ($1, $2)')

/** Stores what happened, in the transaction that did it. */
export async function storeEvents(ask: Queries['query'] | Transaction['send'], all: Change[]) {
  if (all.length === 0) return
  const changes = joinAlike(all)
  // In one order, or two transactions could wait for each other.
  const opened = changes.filter(({ changesAccess }) => changesAccess).flatMap(({ home, before }) => [home, before.home])
  await Promise.all([
    ask(insertEvent, [audienceOf(changes), JSON.stringify(changes)]),
    ...[...new Set(opened)]
      .sort()
      .map(home =>
        ask('insert into home values ($1, 1) on conflict (id) do update set access = home.access + 1', [home]),
      ),
  ])
}

export const tidyEvents = job('tidyEvents', { everyMinutes: 60 })

/** A browser that was away for longer reads everything again, and so does one that missed more. */
const mostHours = 24
export const mostChanges = 1000
/** As they are stored. One change can name thousands of people: whoever missed many would keep everybody waiting until these are read. */
const MOST_BYTES = 2_000_000

/**
 * Tells what happens, whichever server process did it.
 *
 * A position is what PostgreSQL calls a snapshot, which says exactly which transactions were over. So "all since then"
 * leaves nothing out, in whatever order they ended, and no write had to wait for a number.
 */
export function followEvents(database: Database, tell: (changes: Change[], position: string) => void) {
  let isClosed = false
  let known: string | null = null
  const recent: { time: number; position: string }[] = [] // one for each second of the last minutes
  const opened = Date.now()
  const lastKnown = readLastVisit(database).catch(() => Infinity)

  /**
   * A page may have begun to read before this process was there to note a position. This one lies before all that has ended in
   * the last two minutes: from being stored until others see it, an event takes far less than three more.
   */
  async function lookBack() {
    const [row] = await database.query<{ first: string }>(
      `select least(pg_snapshot_xmin(pg_current_snapshot()), (select transaction from event
        where stored > now() - interval '5 minutes' order by transaction limit 1)) first`,
    )
    recent.push({ time: performance.now() - 120_000, position: positionOf(`${row!.first}:${row!.first}:`) })
  }

  // PostgreSQL only wakes this process, which then reads on: it misses nothing by being cut off for a while.
  const readOn = inTurn(async () => {
    if (isClosed) return
    try {
      if (!known) await lookBack()
      const rows = await database.query<{ now: string; changes: Change[] | null }>(
        `select now::text, changes from pg_current_snapshot() now
        left join event on transaction >= pg_snapshot_xmin($1) and not pg_visible_in_snapshot(transaction, $1)
          and pg_visible_in_snapshot(transaction, now) order by stored`,
        [known],
      )
      known = rows[0]!.now
      const time = performance.now() // clocks can be set back
      const position = positionOf(known)
      if (recent.length > 1 && recent.at(-1)!.time - recent.at(-2)!.time < 1000) recent.pop() // the last one is the newest
      recent.push({ time, position })
      if (recent.length > 120) recent.shift()
      const changes = rows.flatMap(row => row.changes ?? [])
      if (changes.length) tell(changes, position)
    } catch (error) {
      report('Could not read the events:', error)
    }
  })
  const { notify } = database.listen('event', () => void readOn())

  let announcing: NodeJS.Timeout | undefined
  let lastAnnounced = 0

  return {
    /** Wakes all processes, once for all that is stored within 10 ms: a NOTIFY makes a write four times as slow. */
    announce: () => {
      announcing ??= setTimeout(
        () => {
          announcing = undefined
          lastAnnounced = performance.now()
          void readOn()
          notify()
        },
        lastAnnounced + 10 - performance.now(),
      )
    },

    /** Until when this process has told what happened. Whoever listens before asking misses nothing. */
    position: () => positionOf(known!),

    /** After this all has been told that was stored before. */
    catchUp: readOn,

    async ready() {
      if (!known) await readOn()
      if (!known) throw new Error('The events can not be read')
    },

    close: () => {
      isClosed = true
      clearTimeout(announcing)
      return readOn() // which lets the last one end
    },

    tidy: () => database.query(`delete from event where stored < now() - interval '${mostHours + 1} hours'`),

    /** What this audience missed until `position`, or nothing if that can not be said. */
    async missed(since: string | number, position: string, audience: string[]) {
      const start =
        typeof since === 'string' ? since : recent.findLast(({ time }) => time <= performance.now() - since)?.position
      if (!start || !(Date.now() - timeOf(start) < mostHours * 3_600_000)) return
      // Whoever has heard more than the database knows has a page from before a backup was put back.
      const isLost = timeOf(start) < opened && timeOf(start) > (await lastKnown)
      if (isLost || endOf(start) > endOf(position)) return
      const rows = await database.query<{ changes: Change[] | null }>(
        `select case when sum(pg_column_size(changes)) over () <= ${MOST_BYTES} then changes end changes from (
          select stored, changes from event where transaction >= pg_snapshot_xmin($1)
            and not pg_visible_in_snapshot(transaction, $1) and pg_visible_in_snapshot(transaction, $2) and audience && $3
          order by stored limit $4
        ) missed order by stored`,
        [snapshotOf(start), snapshotOf(position), audience, mostChanges + 1],
      )
      const changes = rows.flatMap(row => row.changes ?? [])
      if (rows.length > mostChanges || rows.some(row => !row.changes)) return
      if (countNamed(changes) <= mostChanges) return changes
    },
  }
}

const positionOf = (snapshot: string) => `${Date.now()}/${snapshot}`
const timeOf = (position: string) => Number(position.split('/')[0])
const snapshotOf = (position: string) => position.split('/')[1]
/** The first transaction that had not begun. */
const endOf = (position: string) => BigInt(position.split(':')[1]!)
