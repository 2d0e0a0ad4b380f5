import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { findLeavers, findRegraded } from '#server/core/reach/findLeavers.ts'
import { listEmailUsers } from '#server/email/shared/usersOfMailbox.ts'

type Members = RecordOf<'WorkspaceMembership'>[]

/** Calls `end` with those who use no email in a workspace any more: they have left, or have become guests there. */
export function followEmailAccess(
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  end: (members: Members, c: Changing) => unknown,
) {
  async function endFor(left: Members, regraded: Members, c: Changing) {
    const users = regraded.length ? await listEmailUsers(c.queries, c.caller.workspace) : []
    const ids = new Set(users.map(({ id }) => id))
    const ended = [...left, ...regraded.filter(({ user_id }) => !ids.has(user_id))]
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
