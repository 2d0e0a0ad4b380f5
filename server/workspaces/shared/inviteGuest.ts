import { hasAnyPermission } from '#common/access/permissions.ts'
import { builtInRoleId } from '#common/roles/roleLevels.ts'
import { findPeople, readAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPartners } from '#server/core/reach/people.ts'
import { mayNotInviteGuests } from '#server/workspaces/errors.ts'
import { invite, isStanding, sendInvitation } from '#server/workspaces/shared/invitations.ts'

/** Whoever does not belong to the workspace comes as a guest, and sees nothing but what is shared with them. */
export async function inviteGuest(c: Changing, user_email: string) {
  const { workspace, permissions } = c.caller
  const [members, [invited]] = await Promise.all([
    c.asSystem.list('WorkspaceMembership', { query: { user_email, status: 'active' }, limit: 1 }),
    c.asSystem.list('WorkspaceInvite', { query: { user_email }, limit: 1 }),
  ])
  if (members.length || (invited && (await isStanding(c, invited)))) return // perhaps as more than a guest
  const [person] = await findPeople(c.queries, [user_email])
  if (person && (await findPartners(c.queries, [person.id], workspace))[0]) return // their workspace sends them
  if (!hasAnyPermission(permissions, ['invite_guests', 'members.manage', 'roles.manage'])) throw mayNotInviteGuests()
  const language = (await readAccount(c.queries, person?.id ?? c.caller.account)).language_preference ?? 'en'
  const { id } = await invite(c, workspace, { user_email, role_id: builtInRoleId(workspace, 'guest'), language })
  await c.start(sendInvitation, { workspace, invite: id })
}
