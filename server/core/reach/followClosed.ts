import type { Standing } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { findLeavers, findRegraded } from '#server/core/reach/findLeavers.ts'
import { findPeople } from '#server/core/reach/people.ts'

type Members = RecordOf<'WorkspaceMembership'>[]

/**
 * Calls `end` with those for whom something that names people one by one is closed now: they have left the workspace, or their role
 * does not open it any more, as that of guests.
 */
export function followClosed(
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  isOpenTo: (person: Standing) => boolean,
  end: (members: Members, c: Changing) => unknown,
) {
  async function endFor(left: Members, regraded: Members, c: Changing) {
    const accounts = regraded.map(({ user_id }) => user_id)
    const people = accounts.length ? await findPeople(c.queries, accounts, c.caller.workspace) : []
    const ended = [...left, ...regraded.filter((_, at) => !people[at] || !isOpenTo(people[at]))]
    if (ended.length) await end(ended, c)
  }
  f.follow('WorkspaceMembership', async (changes, c) =>
    endFor(await findLeavers(changes, c), await findRegraded(changes, c), c),
  )
  f.follow('Role', async (changes, c) => {
    const role_id = changes.flatMap(({ id, changed }) => (changed.preset || changed.permissions ? id : []))
    const query = { role_id, status: 'active' } as const
    if (role_id.length) await endFor([], await c.asSystem.list('WorkspaceMembership', { query, limit: 100_000 }), c)
  })
}
