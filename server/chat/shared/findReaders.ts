import { standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { findPartners } from '#server/core/reach/people.ts'

const all = 100_000

/** Everybody who may read a conversation. `inside` reads as the system there. */
export async function findReaders(
  c: Pick<Reading, 'queries'>,
  inside: Pick<Reading, 'get' | 'list'>,
  channel: RecordOf<'ChatChannel'>,
) {
  const { id, type, is_private, member_emails = [], access_team_ids = [], created_by, workspace_id } = channel
  if (type === 'DM') return findPeople(c.queries, member_emails)
  const isShared = channel.source === 'workspace_interaction'
  const [workspace, memberships, roles, teams, readers] = await Promise.all([
    inside.get('Workspace', workspace_id!),
    inside.list('WorkspaceMembership', { query: { status: 'active' }, limit: all }),
    inside.list('Role', { limit: all }),
    access_team_ids.length ? inside.list('Team', { query: { id: access_team_ids } }) : [],
    isShared ? inside.list('EntityAccess', { query: { entity_id: id, principal_type: 'USER' }, limit: all }) : [],
  ])
  const members = new Set([
    ...(type === 'TEAM' ? [] : [created_by]),
    ...member_emails,
    ...teams.flatMap(team => team.member_emails),
    ...readers.map(({ principal_id }) => principal_id),
  ])
  const colleagues = memberships
    .filter(membership => {
      const role = roles.find(({ id }) => id === membership.role_id)
      const person = standingOf({ workspace, membership, role })
      // Whoever is there for e-mail only goes by no name here, whatever their team or a private channel says.
      return is_private ? members.has(membership.user_email) && person?.principals.length : person?.standing
    })
    .map(({ user_id, user_email: email }) => ({ id: user_id, email }))
  if (!is_private) return colleagues
  for (const { user_email } of memberships) members.delete(user_email)
  const others = members.size ? await findPeople(c.queries, [...members]) : []
  const partners = await findPartners(
    c.queries,
    others.map(({ id }) => id),
    workspace_id!,
  )
  return [...colleagues, ...others.filter((_, at) => partners[at])]
}
