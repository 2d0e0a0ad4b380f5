import { hasPermission } from '#common/access/permissions.ts'
import { allows } from '#common/access/reach.ts'
import { taskReaderLists } from '#common/access/sharing.ts'
import type { Kind } from '#common/core/records.ts'
import type { Changing, Followed, Registry } from '#server/core/feature.ts'
import { type Moved, readMovedByRoles, readMovedMembers } from '#server/core/reach/followClosed.ts'
import { readForAll } from '#server/core/records/readForAll.ts'
import { crossesBorder } from '#server/core/records/surroundings.ts'

/** Whom some changes may have shut out, and of what. Some of them may have lost nothing. */
export interface Loss {
  /** By email. Undefined: whoever has reached these places. */
  people?: string[]
  /** Places and single records, each with all that lies in it. The workspace itself stands for everything. */
  places: string[]
}

/** By which a record lets people in, or leaves them out, by email. */
const admitting = ['owner_email', 'member_emails', 'direct_member_emails', ...taskReaderLists]
const leavingOut = 'denied_member_emails'

type Values = Partial<Record<string, { from: unknown; to: unknown }>>

const listOf = (value: unknown) => (Array.isArray(value) ? value : value ? [value] : []) as string[]
const missing = (some: unknown, others: unknown) => listOf(some).filter(each => !listOf(others).includes(each))

/** What has changed in records that have people of their own, or lie where others have some. */
const readOwn = readForAll(async (changes: Followed[], c): Promise<Loss[]> => {
  const ways = new Map<string, Promise<boolean>>()
  function crosses([to, from]: string[]) {
    const way = `${from} ${to}`
    const known = ways.get(way) ?? crossesBorder(c.queries, { from: from!, to, countsGuests: true })
    ways.set(way, known)
    return known
  }
  const losses = changes.map(async ({ id, action, isRestored, parents, changed }): Promise<Loss | []> => {
    if (action !== 'updated') return []
    const places = [id]
    const fields = changed as Values
    // Nobody has asked for what lay in the trash who was shut out meanwhile.
    const closes = isRestored || fields.is_private?.to === true || fields.inherit_access?.to === false
    if (closes || (parents.length > 1 && (await crosses(parents)))) return { places }
    const people = [
      ...admitting.flatMap(field => missing(fields[field]?.from, fields[field]?.to)),
      ...missing(fields[leavingOut]?.to, fields[leavingOut]?.from),
    ]
    return people.length ? { people, places } : []
  })
  return (await Promise.all(losses)).flat()
})

/** Whom a grant has named until now, and whom a denial leaves out. */
const readGranted = readForAll(async (changes: Followed<'EntityAccess' | 'ListOverride'>[], c): Promise<Loss[]> => {
  const query = { id: changes.flatMap(({ id, action }) => (action === 'deleted' ? [] : id)) }
  const kinds = query.id.length ? (['EntityAccess', 'ListOverride'] as const) : []
  const grants = (await Promise.all(kinds.map(kind => c.asSystem.list(kind, { query, limit: 100_000 })))).flat()
  return changes.flatMap(({ id, parents: places, changed: { principal_type, principal_id } }) => {
    const named = (type: string | null | undefined, email: string): Loss =>
      type === 'USER' ? { people: [email], places } : { places }
    const now = grants.find(each => each.id === id)
    const level = now && ('access_level' in now ? now.access_level : now.override_type)
    return [
      ...(principal_id?.from ? [named(principal_type?.from ?? now?.principal_type, principal_id.from)] : []),
      ...(now && (level === 'DENY' || level === 'NONE') ? [named(now.principal_type, now.principal_id)] : []),
    ]
  })
})

const readTeams = (changes: Followed<'Team'>[], c: Changing): Loss => ({
  people: changes.flatMap(({ changed: { member_emails } }) => missing(member_emails?.from, member_emails?.to)),
  places: [c.caller.workspace],
})

/** Who has left, or may do less than before. */
const lostBy = ({ left, regraded }: Moved, { caller }: Changing): Loss => {
  const demoted = regraded.flatMap(({ member, before, now }) => {
    if (before === null) return []
    const keeps =
      before &&
      now &&
      (!before.standing || allows(now.standing, before.standing)) &&
      !missing(before.principals, now.principals).length &&
      Object.entries(before.permissions).every(([key, isGiven]) => !isGiven || hasPermission(now.permissions, key))
    return keeps ? [] : member
  })
  return { people: [...left, ...demoted].map(({ user_email }) => user_email), places: [caller.workspace] }
}

/** At most two: what some people may have lost, and what may be closed to anybody. */
function join(losses: Loss[]): Loss[] {
  const placesOf = (some: Loss[]) => [...new Set(some.flatMap(({ places }) => places))]
  const ofSome = losses.filter(({ people }) => people?.length)
  const ofAll = losses.filter(({ people }) => !people)
  const people = [...new Set(ofSome.flatMap(loss => loss.people!))]
  return [
    ...(people.length ? [{ people, places: placesOf(ofSome) }] : []),
    ...(ofAll.length ? [{ places: placesOf(ofAll) }] : []),
  ]
}

/**
 * Calls `ask` when something may be closed to people who could open it: they have left the workspace or a team, have become guests, do not
 * work with it for a partner any more, were taken off, or it is private now or lies elsewhere, also if it was in the trash then. It asks anew
 * what these can still open there. `kinds`: in which records, each with people of its own, the things lie that it asks about.
 */
export function followLosses(
  f: Pick<Registry<Record<never, never>>, 'follow'>,
  kinds: readonly Kind[],
  ask: (loss: Loss, c: Changing) => unknown,
) {
  const tell = async (losses: Loss[], c: Changing) => {
    for (const loss of join(losses)) await ask(loss, c)
  }
  for (const kind of kinds) f.follow(kind, async (changes, c) => tell(await readOwn(changes, c), c))
  for (const kind of ['EntityAccess', 'ListOverride'] as const)
    f.follow(kind, async (changes, c) => tell(await readGranted(changes, c), c))
  f.follow('Team', (changes, c) => tell([readTeams(changes, c)], c))
  f.follow('WorkspaceMembership', async (changes, c) => tell([lostBy(await readMovedMembers(changes, c), c)], c))
  f.follow('Role', async (changes, c) => tell([lostBy(await readMovedByRoles(changes, c), c)], c))
  f.follow('Workspace', (changes, c) => {
    const people = changes.flatMap(({ changed }) => changed.owner_email?.from ?? [])
    return tell([{ people, places: [c.caller.workspace] }], c)
  })
  // Admins may no longer look after private spaces.
  f.follow('WorkspaceSecurity', (changes, c) => {
    const closes = changes.some(({ changed }) => changed.advanced_permissions?.from?.admins_manage_private_spaces)
    return closes && tell([{ places: [c.caller.workspace] }], c)
  })
}
