import { hasAnyPermission } from '#common/access/permissions.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { standingOf } from '#common/access/standing.ts'
import { openPosts } from '#server/attendance/leave/posts.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'

type Context = Pick<Reading, 'caller' | 'systemIn' | 'queries'>
type Posts = Awaited<ReturnType<ReturnType<typeof openPosts>>>

const all = { limit: 100_000 }

/** Who holds which post, for whoever takes part in attendance. Guests are not asked where they are. */
export async function takePart(c: Context) {
  const posts = await openPosts(c)(c.caller.workspace)
  if (!(await posts.hasAttendance(c.caller.email))) throw forbidden()
  return posts
}

/** All who take part, by their accounts. */
export async function listParticipants({ caller, systemIn }: Context, posts: Posts) {
  const inside = systemIn(caller.workspace)
  const [[workspace], memberships, roles] = await Promise.all([
    inside.list('Workspace', { query: { id: caller.workspace }, limit: 1 }),
    inside.list('WorkspaceMembership', { query: { status: 'active' }, ...all }),
    inside.list('Role', all),
  ])
  const roleOf = new Map(roles.map(role => [role.id, role]))
  return memberships.flatMap(membership => {
    const email = normalizeEmail(membership.user_email)
    const person = standingOf({ workspace: workspace!, membership, role: roleOf.get(membership.role_id) ?? null })
    return person?.standing || posts.isHr(email) ? { id: membership.user_id, email } : []
  })
}

/** Whose hours the caller may know and plan: those of their teams, or everybody's for HR, admins and the owner. */
export function openCharges({ caller: { email, permissions } }: Pick<Context, 'caller'>, posts: Posts) {
  const isForAll = posts.isHr(email) || posts.isOwner(email) || hasAnyPermission(permissions, ['members.manage'])
  const includes = (colleague: string) => isForAll || posts.leads(email, colleague)
  return {
    includes,
    /** These and the caller, or nothing if it is everybody, also those who have left. */
    of: (people: readonly string[]) => (isForAll ? undefined : [email, ...people.filter(includes)]),
  }
}
