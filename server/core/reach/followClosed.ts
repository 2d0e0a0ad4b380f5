import { type Standing, standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Followed, Registry } from '#server/core/feature.ts'
import { beforeChange, findLeavers, findRegraded } from '#server/core/reach/findLeavers.ts'

type Member = RecordOf<'WorkspaceMembership'>

/** For `followClosed`: whatever is shared with people, also with guests, is closed to those who are there for email only. */
export const isShared = ({ principals }: Standing) => principals.length > 0

/** A record as it was before these changes. */
const formerly = <Kind extends 'WorkspaceMembership' | 'Role'>(record: RecordOf<Kind>, changes: Followed<Kind>[]) =>
  beforeChange(record, changes.find(({ id }) => id === record.id)?.changed)

/**
 * Calls `end` with those for whom something that names people one by one is closed now: they have left the workspace, or their role
 * does not open it any more, as that of guests. `resume` hears of those for whom it is open again. Whom the platform shuts out for a
 * while keeps what they have.
 */
export function followClosed(
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  isOpenTo: (person: Standing) => boolean,
  end: (members: Member[], c: Changing) => unknown,
  resume?: (members: Member[], c: Changing) => unknown,
) {
  /** Whose rights these changes of them or of their roles have moved over the line. */
  async function sort(
    members: Member[],
    ofMembers: Followed<'WorkspaceMembership'>[],
    ofRoles: Followed<'Role'>[],
    { asSystem, caller }: Changing,
  ) {
    const sorted: Record<'ended' | 'open', Member[]> = { ended: [], open: [] }
    if (!members.length) return sorted
    const workspace = await asSystem.get('Workspace', caller.workspace)
    const before = members.map(member => formerly(member, ofMembers))
    const id = [...new Set([...members, ...before].map(({ role_id }) => role_id))]
    const roles = new Map((await asSystem.list('Role', { query: { id }, limit: 100_000 })).map(role => [role.id, role]))
    const isOpen = (membership: Member, role?: RecordOf<'Role'>) => {
      const person = standingOf({ workspace, membership, role })
      return !!person && isOpenTo(person)
    }
    for (const [at, member] of members.entries()) {
      const former = before[at]!
      const role = roles.get(former.role_id)
      const isKnown = !!role || !former.role_id // nobody knows what a role allowed that is gone
      const isNow = isOpen(member, roles.get(member.role_id))
      if (!isKnown || isOpen(former, role && formerly(role, ofRoles)) !== isNow)
        sorted[isNow ? 'open' : 'ended'].push(member)
    }
    return sorted
  }
  f.follow('WorkspaceMembership', async (changes, c) => {
    const { ended, open } = await sort(await findRegraded(changes, c), changes, [], c)
    const gone = [...(await findLeavers(changes, c)), ...ended]
    if (gone.length) await end(gone, c)
    if (open.length) await resume?.(open, c)
  })
  f.follow('Role', async (changes, c) => {
    const role_id = changes.flatMap(({ id, changed }) => (changed.preset || changed.permissions ? id : []))
    const query = { role_id, status: 'active' } as const
    if (!role_id.length) return
    const members = await c.asSystem.list('WorkspaceMembership', { query, limit: 100_000 })
    const { ended, open } = await sort(members, [], changes, c)
    if (ended.length) await end(ended, c)
    if (open.length) await resume?.(open, c)
  })
}
