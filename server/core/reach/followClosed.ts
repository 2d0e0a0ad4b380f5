import { type Standing, standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { findLeavers, findRegraded } from '#server/core/reach/findLeavers.ts'

type Member = RecordOf<'WorkspaceMembership'>

/** For `followClosed`: whatever is shared with people, also with guests, is closed to those who are there for email only. */
export const isShared = ({ principals }: Standing) => principals.length > 0

/** What these may do by their roles, also while the platform has shut them out. */
async function openStandings({ asSystem, caller }: Changing, members: Member[]) {
  const workspace = await asSystem.get('Workspace', caller.workspace)
  const id = [...new Set(members.flatMap(({ role_id }) => role_id ?? []))]
  const roles = new Map((await asSystem.list('Role', { query: { id }, limit: 100_000 })).map(role => [role.id, role]))
  return (membership: Member) => standingOf({ workspace, membership, role: roles.get(membership.role_id ?? '') })
}

/**
 * Calls `end` with those for whom something that names people one by one is closed now: they have left the workspace, or their role
 * does not open it any more, as that of guests. `resume` hears of those for whom it is open, and may not have been.
 */
export function followClosed(
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  isOpenTo: (person: Standing) => boolean,
  end: (members: Member[], c: Changing) => unknown,
  resume?: (members: Member[], c: Changing) => unknown,
) {
  async function sort(left: Member[], regraded: Member[], c: Changing) {
    const find = regraded.length ? await openStandings(c, regraded) : () => null
    const open = regraded.filter(member => {
      const person = find(member)
      return !!person && isOpenTo(person)
    })
    const ended = [...left, ...regraded.filter(member => !open.includes(member))]
    if (ended.length) await end(ended, c)
    if (open.length) await resume?.(open, c)
  }
  f.follow('WorkspaceMembership', async (changes, c) =>
    sort(await findLeavers(changes, c), await findRegraded(changes, c), c),
  )
  f.follow('Role', async (changes, c) => {
    const role_id = changes.flatMap(({ id, changed }) => (changed.preset || changed.permissions ? id : []))
    const query = { role_id, status: 'active' } as const
    if (role_id.length) await sort([], await c.asSystem.list('WorkspaceMembership', { query, limit: 100_000 }), c)
  })
}
