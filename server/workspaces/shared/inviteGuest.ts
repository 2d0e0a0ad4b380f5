import { hasAnyPermission } from '#common/access/permissions.ts'
import { builtInRoleId } from '#common/roles/roleLevels.ts'
import { findPeople, readAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPartners } from '#server/core/reach/people.ts'
import { mayNotInviteGuests } from '#server/workspaces/errors.ts'
import { countNewcomers } from '#server/workspaces/shared/countNewcomers.ts'
import { findStanding, invite, sendInvitation } from '#server/workspaces/shared/invitations.ts'

const all = { limit: 10_000 }

/** Those of them who do not belong to the workspace come as guests, and see nothing but what is shared with them. */
export async function inviteGuest(c: Changing, ...emails: string[]) {
  if (!emails.length) return
  const { workspace, permissions } = c.caller
  const query = { user_email: emails }
  const [members, invites, people] = await Promise.all([
    c.asSystem.list('WorkspaceMembership', { query: { ...query, status: 'active' }, ...all }),
    c.asSystem.list('WorkspaceInvite', { query, ...all }),
    findPeople(c.queries, emails),
  ])
  const invited = await findStanding(c, workspace, invites) // perhaps as more than a guest
  const partners = await findPartners(
    c.queries,
    people.map(({ id }) => id),
    workspace,
  )
  const known = new Set([
    ...[...members, ...invited].map(({ user_email }) => user_email),
    ...people.flatMap(({ email }, at) => (partners[at] ? email : [])), // their workspace sends them
  ])
  const guests = emails.filter(email => !known.has(email))
  if (!guests.length) return
  if (!hasAnyPermission(permissions, ['invite_guests', 'members.manage', 'roles.manage'])) throw mayNotInviteGuests()
  await countNewcomers(c, workspace, { mails: guests.length })
  for (const user_email of guests) {
    const id = people.find(({ email }) => email === user_email)?.id ?? c.caller.account
    const language = (await readAccount(c.queries, id)).language_preference ?? 'en'
    const written = await invite(c, workspace, { user_email, role_id: builtInRoleId(workspace, 'guest'), language })
    await c.start(sendInvitation, { workspace, invite: written.id })
  }
}
