import type { Kind } from '#common/core/records.ts'
import type { Queries } from '#server/core/database/database.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Followed, Registry } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { readForAll } from '#server/core/records/readForAll.ts'

// What closes something to people goes through the records that are there. Of deleted ones it is closed once they come back: until then
// it is known here who has lost what they were given by name, and when.

/** They were removed from the workspace, work with it for a partner no more, or are no colleagues any more, as guests. */
export type Way = 'LEFT' | 'PARTED' | 'GUEST'

/** Until this change is stored, nothing comes back that would miss it. */
export const beginLoss = (queries: Queries, workspace: string) => waitForTurn(queries, `losses in ${workspace}`)

/** To be called once all that is there is closed to them: what was deleted before that counts. */
export const noteLoss = ({ query }: Queries, workspace: string, emails: readonly string[], way: Way) =>
  query(
    `insert into loss select $1, id, $3, clock_timestamp() from account where email = any($2)
    on conflict (home, account, way) do update set at = excluded.at`,
    [workspace, emails, way],
  )

/** Who has left since something was deleted, by email, whether or not they are back. */
export async function findLeftSince({ query }: Queries, workspace: string, since: string) {
  const rows = await query<{ email: string }>(
    `select distinct email from loss join account on id = account where home = $1 and at >= $2 and way <> 'GUEST'`,
    [workspace, since],
  )
  return new Set(rows.map(({ email }) => email))
}

/** Records that are back, and name somebody who has lost what they were given. */
export interface Reopened {
  email: string
  way: Way
  records: { kind: Kind; id: string }[]
}

const readReopened = readForAll(async (changes: Followed<'TrashItem'>[], { queries, caller }): Promise<Reopened[]> => {
  const back = changes.flatMap(({ isRestored, changed: { original_id, deleted_at } }) =>
    isRestored ? { id: original_id?.from, since: deleted_at?.from } : [],
  )
  if (!back.length) return []
  await beginLoss(queries, caller.workspace)
  // Each record is looked through once, however many people have left.
  return queries.query<Reopened>(
    `with recursive back as (select * from jsonb_to_recordset($2) back (id text, since timestamptz)),
    lost as materialized (
      select email, way, at from loss join account on id = account where home = $1 and at >= (select min(since) from back)
    ), inside as (
      select id, since from back where since <= (select max(at) from lost)
      union select record.id, since from inside join record on parent = inside.id
    ), named as materialized (
      select kind, id, since, address[1] email
      from inside join record using (id), regexp_matches(doc::text, '"([^"\\\\@]+@[^"\\\\@]+)"', 'g') address
    ) select email, way, jsonb_agg(distinct jsonb_build_object('kind', kind, 'id', id)) records
    from named join lost using (email) where at >= since group by email, way order by email, way`,
    [caller.workspace, JSON.stringify(back)],
  )
})

/**
 * Calls `close` before anybody can read what comes back from the trash, if it names people who have lost meanwhile what they were given. It does
 * the same with these records as with all others when they have lost it.
 */
export function followReopened(
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  ways: readonly Way[],
  close: (reopened: Reopened, c: Changing) => unknown,
) {
  f.follow('TrashItem', async (changes, c) => {
    // Whoever has restored it hears of what is theirs to do now, too.
    const system = c.as(systemOf(c.caller.workspace))
    for (const reopened of await readReopened(changes, c))
      if (ways.includes(reopened.way)) await close(reopened, system)
  })
}
