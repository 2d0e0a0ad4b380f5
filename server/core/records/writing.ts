import { hasPermission } from '#common/access/permissions.ts'
import type { Cause } from '#common/core/history.ts'
import type { Kind } from '#common/core/records.ts'
import { planOnce } from '#server/core/database/exchange.ts'
import { forbidden, notFound, stale } from '#server/core/errors.ts'
import type { Followed } from '#server/core/feature.ts'
import { namedFiles } from '#server/core/files/namedFiles.ts'
import type { Change } from '#server/core/live/events.ts'
import type { Caller, Whereabouts } from '#server/core/reach/callers.ts'
import { audiencesOf, type Belonging, mayReach } from '#server/core/records/belonging.ts'
import { openCircles } from '#server/core/records/circles.ts'
import { type Foresighted, hold } from '#server/core/records/foresee.ts'
import type { HandOut } from '#server/core/records/hiding.ts'
import type { Doc, Kinds, RecordKind } from '#server/core/records/kinds.ts'
import { openReader, type WholeRow, wholeRow } from '#server/core/records/reader.ts'
import { type Tell, type Told, toldColumns } from '#server/core/records/told.ts'

interface Counted {
  parent: string | null
  doc: Doc
}

/** Hears of a change, by whom it is, and of what the record lies in, or has lain in before that. */
export type Note = (
  change: Change,
  made: Pick<Followed, 'author' | 'changed' | 'parents' | 'isRestored'> & { cause?: Cause },
) => void

const insertRecord = planOnce(
  `insert into record (kind, request, keys, words, ${wholeRow}, series, open)
  select $1, $2, $3::text[], $4, $5, $6, $7, $8::text[], $9, $10, $11::text[], $12::text[], $13, $14::timestamptz,
    $14::timestamptz, $18::timestamptz, $15::jsonb, $16, $17
  where not exists (select from trash where id = $5) on conflict do nothing returning id`,
)

const addNumbers = planOnce(
  `update record set revision = greatest(now(), revision + interval '1 ms'), doc = doc || (
    select jsonb_object_agg(key, greatest(0, coalesce((doc->>key)::int, 0) + value::int)) from jsonb_each($2)
  ) where id = $1 returning ${toldColumns}`,
)

/** Whoever lacks this permission does not hear of it either. */
const asking = (where: Whereabouts, key: string | undefined): Whereabouts =>
  key ? { ...where, circle: [...(where.circle ?? []), ['ASKS', key]] } : where

export type Writing = ReturnType<typeof openWriting>

/** What all writes have in common: who may do it, and who hears of it. */
export function openWriting(kinds: Kinds, caller: Caller, queries: Foresighted, note: Note, handOut?: HandOut) {
  const reader = openReader(kinds, [caller], queries, handOut)

  /** Whether the caller may create a record of this kind in such a place, or change and delete one by this author. */
  function mayWrite({ write }: RecordKind, place: Belonging, author = caller.email) {
    if (caller.isSystem) return mayReach(caller, place, 'VIEW')
    if (write === 'SYSTEM') return false
    const level = typeof write === 'string' ? write : author === caller.email ? write.own : 'MANAGE'
    return mayReach(caller, place, level)
  }

  /** Whether the caller's role allows it, if the kind asks for that. */
  function isPermitted({ permissions }: RecordKind, what: 'create' | 'change' | 'delete') {
    const asked = [permissions.read, permissions[what]]
    return caller.isSystem || asked.every(key => !key || hasPermission(caller.permissions, key))
  }

  /** Tells each who could read the record before, or can now. A place that comes, moves or goes also changes their reach. */
  const tell: Tell = (action, told, earlier = told, movesPlace = told.place === told.id) => {
    const { kind, id, revision } = told
    const parents = [...new Set([told.parent, earlier.parent])].filter(each => each !== null)
    const rules = kinds.get(kind)
    const { read, permissions } = rules
    // What is granted on one record alone stands in that.
    const changesAccess = rules.changesAccess && (!told.place || told.place === told.parent)
    const audiences = (record: Belonging) =>
      new Map(audiencesOf(record).map(audience => [audience.home, asking(audience, permissions.read)]))
    const [now, before] = [audiences(told), audiences(earlier)]
    for (const [home, audience] of new Map([...before, ...now])) {
      const isGone = !now.has(home)
      const change = {
        entity: kind as Kind,
        id,
        revision,
        read,
        ...audience,
        workspaceId: told.partner ? home : told.home, // each of two hears of it as of its own
        action: isGone ? ('deleted' as const) : action,
        within: rules.withinOf(told),
        before: { within: rules.withinOf(earlier), ...(before.get(home) ?? audience) },
        changesAccess: changesAccess || movesPlace,
        isOnlyReached: told.isOnlyReached,
        isBeside: told.isBeside,
      }
      const { changed = {}, isRestored } = told
      note(change, { author: caller.email, cause: caller.cause, changed, parents, isRestored })
    }
  }

  const circles = openCircles(kinds, queries, tell)

  /** Keeps right what is kept of a record where it lies, and where it lay until now: numbers, and the people of what it is granted on. */
  async function tally(name: string, before: Counted | null, after: Counted | null) {
    const kind = kinds.get(name)
    if (name === 'EntityAccess')
      for (const parent of new Set([before?.parent, after?.parent])) if (parent) await circles.renewCircle(parent)
    const steps = new Map<string, Record<string, number>>()
    for (const [counted, step] of [[before, -1] as const, [after, 1] as const]) {
      if (!counted?.parent) continue
      const numbers = steps.get(counted.parent) ?? {}
      for (const field of kind.talliesOf(counted.doc)) numbers[field] = (numbers[field] ?? 0) + step
      steps.set(counted.parent, numbers)
    }
    for (const [parent, numbers] of steps) {
      if (!Object.values(numbers).some(Boolean)) continue
      const [changed] = await queries.query<Told>(addNumbers, [parent, JSON.stringify(numbers)])
      if (changed) tell('updated', changed, changed, false)
    }
  }

  return {
    kinds,
    caller,
    queries,
    reader,
    mayWrite,
    isPermitted,

    /** The row of a record that the caller may change, and that nobody else changes until this transaction is over. */
    take: async (kind: RecordKind, id: string, lock: 'for update' | 'for no key update', base?: string) => {
      const isFirst = lock === 'for no key update' && !queries.hasBegun()
      const seen = isFirst ? await queries.foresee?.(id) : undefined
      // What keeps numbers of it goes first, as whoever moves that goes on to what lies in it.
      if (kind.talliedIn.length)
        queries.send(
          'select from record where id = (select parent from record where id = $1) and kind = any($2) for no key update',
          [id, kind.talliedIn],
        )
      const row = seen
        ? await reader.admit(kind.name, seen.kind === kind.name ? seen : undefined)
        : await reader.check(kind.name, id, undefined, lock)
      if (seen) hold(queries, seen)
      if (!mayWrite(kind, row, row.author)) throw forbidden()
      if (base && base !== row.revision) throw stale()
      return row
    },

    /** The same for many of a kind that keeps no numbers elsewhere: one question for all. */
    takeAll: async (kind: RecordKind, ids: string[]) => {
      if (kind.talliedIn.length) throw new Error(`Each ${kind.name} is counted where it lies: change them one by one.`)
      if (!ids.length) return []
      const rows = await queries.query<WholeRow>(
        `select ${wholeRow} from record where id = any($1) and kind = $2 order by id for no key update`,
        [ids, kind.name],
      )
      if (rows.length < ids.length) throw notFound()
      for (const row of rows) {
        await reader.admit(kind.name, row)
        if (!mayWrite(kind, row, row.author)) throw forbidden()
      }
      return rows
    },

    tell,
    tally,
    ...circles,

    /** Stores a new record. False if its id is taken, or if its author has sent it before. An id that was just made is free. */
    put: async (name: string, row: WholeRow, isFree = false) => {
      const { id, home, partner, people, parent, place, readers, circle, author, revision, created, doc } = row
      const files = await namedFiles(kinds, caller, queries, { id, doc })
      const { series, open, keys, words } = kinds.get(name).findableBy(doc, files)
      const request = typeof doc.client_request_id === 'string' ? doc.client_request_id : null
      const where = [home, partner, people, parent, place, readers, circle]
      const values = [name, request, keys, words, id, ...where, author, revision]
      const text = JSON.stringify(doc)
      queries.written = (queries.written ?? 0) + text.length
      const insert: [string, unknown[]] = [insertRecord, [...values, text, series, open, created]]
      if (isFree && !request) queries.send(...insert)
      else if (!(await queries.query(...insert)).length) return false
      tell('created', { id, home, partner, people, parent, place, readers, circle, series, kind: name, revision })
      await tally(name, null, row)
      return true
    },
  }
}
