import { hash } from 'node:crypto'
import { isSame } from '#common/core/isSame.ts'
import type { Draft, Records } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

export type KeptEvent = Records['CalendarExternalEvent']

/** So many are written together. */
export const BATCH = 250

/**
 * The id of the record that stands for an event. `source` is the connection that holds it, or the account that has taken it over from
 * a file: so it is there once, however often it comes.
 */
export const eventId = (source: string, calendar: string, external_id: string) =>
  fixedId(source, hash('sha256', `${calendar}\n${external_id}`, 'base64url'))

/** Writes these events of an account, as far as they differ from what is there. */
export async function keepEvents(c: Changing, account: string, events: readonly (KeptEvent & { id: string })[]) {
  if (!events.length) return
  const own = c.systemIn('', account)
  const known = await own.list('CalendarExternalEvent', {
    query: { id: events.map(({ id }) => id) },
    limit: events.length,
  })
  const before = new Map(known.map(each => [each.id, each]))
  for (const event of events) {
    const stored = before.get(event.id)
    if (!stored) await own.create('CalendarExternalEvent', event satisfies Draft<'CalendarExternalEvent'>)
    else if (!isUnchanged(stored, event)) await own.update('CalendarExternalEvent', event.id, event)
  }
}

/** Lets go of all events of an account that fit, some at a time, as long as `isDue` says so. */
export async function forgetEvents(
  { change }: Pick<Reading, 'change'>,
  account: string,
  search: Pick<SearchOf<'CalendarExternalEvent'>, 'query' | 'where'>,
  isDue?: (c: Changing) => Promise<boolean>,
) {
  for (let isRest = true; isRest;)
    isRest = await change(async c => {
      if (isDue && !(await isDue(c))) return false
      const own = c.systemIn('', account)
      const events = await own.list('CalendarExternalEvent', { ...search, limit: BATCH })
      for (const { id } of events) await own.remove('CalendarExternalEvent', id)
      return events.length === BATCH
    })
}

/** Nothing that is said of it differs from what is stored. */
export const isUnchanged = (stored: object, event: object) =>
  Object.entries(event).every(([field, value]) =>
    isSame((stored as Record<string, unknown>)[field] ?? null, value ?? null),
  )
