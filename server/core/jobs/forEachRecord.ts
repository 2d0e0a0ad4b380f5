import { resolveScheduleTimeZone } from '#common/calendar/workSchedule.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Changing } from '#server/core/feature.ts'
import { type Caller, systemOf } from '#server/core/reach/callers.ts'

/** What the clocks of a workspace show: "2025-12-15" and "09:00". */
export interface LocalTime {
  timezone: string
  day: string
  time: string
}

/**
 * Goes through the records of a kind that fit, in all workspaces, but not through what belongs to single people. Each page is a
 * transaction of its own, in which `c` stands in the workspace as the system. If one fails, the others are still done.
 */
export type ForEachRecord = <K extends Kind>(
  kind: K,
  query: NonNullable<SearchOf<K>['query']>,
  work: (record: RecordOf<K>, c: Changing, now: LocalTime) => unknown,
) => Promise<void>

type ChangeAs = <Result>(caller: Caller, work: (c: Changing) => Promise<Result>) => Promise<Result>

export const openForEachRecord =
  (queries: Queries, changeAs: ChangeAs): ForEachRecord =>
  async (kind, query, work) => {
    const failures: unknown[] = []
    for (const workspace of await findWorkspacesWith(queries, kind)) {
      const system = systemOf(workspace)
      const timezone = await readTimeZone(queries, workspace)
      let after: string | null | undefined
      do {
        const page = { query, after, limit: 100 }
        after = await changeAs(system, async c => {
          const { rows, next } = await c.page(kind, page)
          for (const record of rows) await work(record, c, { timezone, ...clockIn(timezone, new Date()) })
          return next
        }).catch(error => void failures.push(error))
      } while (after)
    }
    if (failures.length) throw failures[0]
  }

/** From one workspace to the next: to go through all records for this would take as long as the rest. */
async function findWorkspacesWith({ query }: Queries, kind: string) {
  const found = await query<{ home: string }>(
    `with recursive each as (
      select min(home) home from record
      union all select (select min(home) from record where home > each.home) from each where home is not null
    ) select home from each where home is not null and exists (select from record where home = each.home and kind = $1)
      and not exists (select from home where id = each.home and suspended is not null)`,
    [kind],
  )
  return found.map(({ home }) => home)
}

/** By which clocks a workspace goes. Until somebody chooses them, they are those of its owner. */
export async function readTimeZone({ query }: Pick<Queries, 'query'>, workspace: string) {
  const [known] = await query<{ zone: string | null; source: string | null; own: string | null }>(
    `select schedule.doc->>'timezone' zone, schedule.doc->>'timezone_source' source,
      coalesce(nullif(owner.doc->>'timezone', ''), owner.doc->>'device_timezone') own
    from record workspace left join account owner on owner.email = workspace.doc->>'owner_email'
    left join lateral (
      select doc from record where home = workspace.id and kind = 'WorkspaceSchedule' order by revision desc limit 1
    ) schedule on true where workspace.id = $1 and workspace.kind = 'Workspace'`,
    [workspace],
  )
  const isChosen = known?.source === 'workspace' && known.zone
  return isChosen || resolveScheduleTimeZone(known?.zone, known?.own)
}
