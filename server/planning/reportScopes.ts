import { normalizeEmail } from '#common/access/principals.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { ReportScope, WorkRelation } from '#common/planning/planningReport.ts'
import type { WorkReportScopes } from '#common/planning/workReport.ts'
import { nameApart } from '#common/spaces/nameApart.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import type { LostTime } from '#server/planning/queries.ts'
import { seesAllWork } from '#server/planning/shared/seesAllWork.ts'
import { isOwnWork } from '#server/planning/shared/taskConditions.ts'

/** More than any workspace has of something. */
export const ALL = 1_000_000

/**
 * On whose work the caller may report, also where they may not open each task: whoever manages the people of the workspace
 * on everybody's, whoever leads a team on that of its members, and everybody on their own. A space or a list is open to all
 * who see it.
 */
export async function readReportScopes(_: object, c: Reading): Promise<WorkReportScopes> {
  const email = normalizeEmail(c.caller.email)
  const workspace_wide = seesAllWork(c)
  const [teams, memberships, spaces, folders, lists] = await Promise.all([
    c.asSystem.list('Team', { sort: 'name', limit: ALL }),
    workspace_wide ? c.asSystem.list('WorkspaceMembership', { query: { status: 'active' }, limit: ALL }) : [],
    c.list('Space', { sort: 'name', limit: ALL }),
    c.list('Folder', { limit: ALL }),
    c.list('List', { sort: 'name', limit: ALL }),
  ])
  // Guests may go on leading a team, and learn nothing of its people's work.
  const leads = (leaders: string[] = []) => !!c.caller.standing && leaders.includes(email)
  const led = teams.filter(({ leader_emails }) => workspace_wide || leads(leader_emails))
  const members = memberships.length
    ? memberships.map(({ user_email }) => normalizeEmail(user_email))
    : led.flatMap(({ member_emails }) => member_emails)
  const isOpen = ({ is_archived }: { is_archived?: boolean }) => !is_archived
  const open = lists.filter(isOpen)
  const names = nameApart(open, [...spaces, ...folders])
  return {
    workspace_wide,
    members: [...new Set([email, ...members])].map(email => ({ email })),
    teams: led.map(({ id, name, member_emails }) => ({ id, name, members: member_emails })),
    spaces: spaces.filter(isOpen).map(({ id, name }) => ({ id, name })),
    lists: open.map(({ id, space_id }) => ({ id, name: names.get(id)!, space_id })),
  }
}

export interface ScopeOfWork {
  scope: ReportScope
  /** Whose work it is, or null for everybody's. */
  people: string[] | null
  search: SearchOf<'Task'>
  /** Tasks that the caller may not open count too. */
  countsClosed: boolean
}

/** Finds out which tasks a scope means, or refuses one that is not the caller's to see. */
export async function findScope(
  { kind, scope_id = '', member_email, compare_email }: ReportScope,
  relation: WorkRelation,
  scopes: WorkReportScopes,
  c: Reading,
): Promise<ScopeOfWork> {
  const of = (people: string[]): SearchOf<'Task'> =>
    relation === 'owned' ? { where: [isOwnWork(...people)] } : { query: { assignee_emails: people } }
  const ofMember = (email: string, other?: string): ScopeOfWork => {
    const people = [email, other].filter(each => !!each).map(normalizeEmail)
    if (people.some(person => !scopes.members.some(member => member.email === person))) throw forbidden()
    const [member_email = '', compare_email] = people
    const scope = { kind: 'member', scope_id: member_email, member_email, compare_email } as const
    return { scope, people, search: of(people), countsClosed: true }
  }
  const ofAll = (): ScopeOfWork => {
    if (!scopes.workspace_wide) throw forbidden()
    return { scope: { kind: 'workspace' }, people: null, search: {}, countsClosed: true }
  }
  if (kind === 'default') return scopes.workspace_wide ? ofAll() : ofMember(c.caller.email)
  if (kind === 'workspace') return ofAll()
  if (kind === 'member') return ofMember(member_email ?? scope_id, compare_email)
  if (kind === 'team') {
    const team = scopes.teams.find(({ id }) => id === scope_id)
    if (!team) throw forbidden()
    return { scope: { kind, scope_id }, people: team.members, search: of(team.members), countsClosed: true }
  }
  await c.check(kind === 'space' ? 'Space' : 'List', scope_id, 'VIEW')
  // Tasks are found by their lists sooner than by their space. What was done in archived ones was done.
  const inside = kind === 'space' ? await c.list('List', { query: { space_id: scope_id }, limit: ALL }) : []
  const list_id = kind === 'space' ? inside.map(({ id }) => id) : scope_id
  return { scope: { kind, scope_id }, people: null, search: { query: { list_id } }, countsClosed: false }
}

/** Says of the time on a task that is gone whether it belongs to this work. */
export function lostTimeOf({ scope, people }: Pick<ScopeOfWork, 'scope' | 'people'>, { lists }: WorkReportScopes) {
  const spaceOf = new Map(lists.map(({ id, space_id }) => [id, space_id]))
  return ({ user_email, list_id, space_id }: LostTime) => {
    if (people) return people.includes(user_email)
    if (scope.kind === 'list') return list_id === scope.scope_id
    return scope.kind !== 'space' || (spaceOf.get(list_id ?? '') ?? space_id) === scope.scope_id
  }
}
