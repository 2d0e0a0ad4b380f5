import { type Standing, standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Followed, Registry } from '#server/core/feature.ts'
import { beforeChange, findLeavers, findRegraded, findRoles } from '#server/core/reach/findLeavers.ts'
import { readForAll } from '#server/core/records/readForAll.ts'

type Member = RecordOf<'WorkspaceMembership'>

interface Regraded {
  member: Member
  now: Standing | null
  /** Undefined: nobody knows what a role allowed that has long been gone. */
  before: Standing | null | undefined
}

/** Who has left by some changes, and who may have other rights since. */
export interface Moved {
  left: Member[]
  regraded: Regraded[]
}

/** For `followClosed`: whatever is shared with people, also with guests, is closed to those who are there for email only. */
export const isShared = ({ principals }: Standing) => principals.length > 0

/** The same: what only those have who work in the workspace is closed to guests too. */
export const isOfMembers = ({ standing }: Standing) => !!standing

/** A record as it was before these changes. */
const formerly = <Kind extends 'WorkspaceMembership' | 'Role' | 'Workspace'>(
  record: RecordOf<Kind>,
  changes: Followed<Kind>[],
) => beforeChange(record, changes.find(({ id }) => id === record.id)?.changed)

interface Changes {
  ofMembers?: Followed<'WorkspaceMembership'>[]
  ofRoles?: Followed<'Role'>[]
  ofWorkspace?: Followed<'Workspace'>[]
}

/** What these could do before these changes, and what they may do now. */
async function compare(
  members: Member[],
  { ofMembers = [], ofRoles = [], ofWorkspace = [] }: Changes,
  c: Changing,
): Promise<Regraded[]> {
  if (!members.length) return []
  const workspace = await c.asSystem.get('Workspace', c.caller.workspace)
  const before = members.map(member => formerly(member, ofMembers))
  const having = [...members, ...before].map(({ role_id }) => role_id)
  const roles = await findRoles(having, c)
  return members.map((member, at) => {
    const former = before[at]!
    const role = roles.get(former.role_id)
    const isKnown = !!role || !former.role_id
    return {
      member,
      now: standingOf({ workspace, membership: member, role: roles.get(member.role_id) }),
      before: isKnown
        ? standingOf({
            workspace: formerly(workspace, ofWorkspace),
            membership: former,
            role: role && formerly(role, ofRoles),
          })
        : undefined,
    }
  })
}

export const readMovedMembers = readForAll(async (changes: Followed<'WorkspaceMembership'>[], c): Promise<Moved> => {
  const regraded = await compare(await findRegraded(changes, c), { ofMembers: changes }, c)
  return { left: await findLeavers(changes, c), regraded }
})

export const readMovedByRoles = readForAll(async (changes: Followed<'Role'>[], c): Promise<Moved> => {
  const role_id = changes.flatMap(({ id, changed }) => (changed.preset || changed.permissions ? id : []))
  const query = { role_id, status: 'active' } as const
  const members = role_id.length ? await c.asSystem.list('WorkspaceMembership', { query, limit: 100_000 }) : []
  return { left: [], regraded: await compare(members, { ofRoles: changes }, c) }
})

/** Whoever has given the workspace back may do less from then on. */
export const readFormerOwners = readForAll(async (changes: Followed<'Workspace'>[], c): Promise<Moved> => {
  const user_email = changes.flatMap(({ action, changed }) => (action === 'updated' && changed.owner_email?.from) || [])
  const query = { user_email }
  const members = user_email.length ? await c.asSystem.list('WorkspaceMembership', { query, limit: 100 }) : []
  return { left: [], regraded: await compare(members, { ofWorkspace: changes }, c) }
})

/**
 * Calls `end` with those for whom something that names people one by one is closed now: they have left the workspace or given it back, or
 * their role does not open it any more, as that of guests. `resume` hears of those for whom it is open again. Whom the platform shuts out
 * for a while keeps what they have.
 */
export function followClosed(
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  isOpenTo: (person: Standing) => boolean,
  end: (members: Member[], c: Changing) => unknown,
  resume?: (members: Member[], c: Changing) => unknown,
) {
  const isOpen = (person: Standing | null) => !!person && isOpenTo(person)
  async function tell({ left, regraded }: Moved, c: Changing) {
    const ended = [...left]
    const open: Member[] = []
    for (const { member, before, now } of regraded)
      if (before === undefined || isOpen(before) !== isOpen(now)) (isOpen(now) ? open : ended).push(member)
    if (ended.length) await end(ended, c)
    if (open.length) await resume?.(open, c)
  }
  f.follow('WorkspaceMembership', async (changes, c) => tell(await readMovedMembers(changes, c), c))
  f.follow('Role', async (changes, c) => tell(await readMovedByRoles(changes, c), c))
  f.follow('Workspace', async (changes, c) => tell(await readFormerOwners(changes, c), c))
}
