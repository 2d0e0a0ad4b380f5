import type { Draft } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { makeLink, openLink } from '#server/core/accounts/links.ts'
import { endForeignSessions } from '#server/core/accounts/sessions.ts'
import { linkExpired, Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs.ts'
import { findWorkspaces } from '#server/core/people.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

/** What links in invitations are for. They open "<workspace>/<invitation>". */
const purpose = 'workspace-invite'

/** Makes the link of an invitation. */
export const linkInvitation = (c: Changing, { workspace_id, id, expires_at }: Linked) =>
  makeLink(c.queries, purpose, `${workspace_id}/${id}`, new Date(expires_at))

interface Linked {
  workspace_id: string | null
  id: string
  expires_at: string
}

async function openInvitation(c: Changing, token: string) {
  const [workspace = '', id = ''] = (await openLink(c.queries, purpose, token)).split('/')
  const inside = c.systemIn(workspace)
  const [invite] = await inside.list('WorkspaceInvite', { query: { id } })
  return { workspace, inside, invite }
}

/** The invitation that a link belongs to, and its workspace. */
export async function findInvitation(c: Changing, token: string) {
  const { workspace, inside, invite } = await openInvitation(c, token)
  if (!invite) throw linkExpired()
  return { invite, workspace: await inside.get('Workspace', workspace) }
}

type Membership = Omit<Draft<'WorkspaceMembership'>, 'user_id' | 'user_email' | 'status'>

/**
 * Takes somebody into a workspace. Whoever is there already stays what they are, and whoever comes back may do what their
 * role allows, without what they were once given beside it.
 */
export async function addMember(
  c: Changing,
  workspace: string,
  { id: user_id, email: user_email }: { id: string; email: string },
  membership: Membership,
) {
  const inside = c.systemIn(workspace)
  const [earlier] = await inside.list('WorkspaceMembership', { query: { user_id } })
  if (earlier?.status === 'active') return earlier
  await endForeignSessions(c.queries, user_id, workspace)
  const active = { ...membership, user_id, user_email, status: 'active' } as const
  const { access_mode = 'FULL', member_type = '' } = membership
  return earlier
    ? inside.update('WorkspaceMembership', earlier.id, { permissions: [], ...active, access_mode, member_type })
    : inside.create('WorkspaceMembership', { id: fixedId(workspace, user_id), ...active })
}

/**
 * Takes somebody into the workspace that invited them, and answers it. Once they are there, the link leads there and
 * changes nothing more.
 */
export async function acceptInvitation(c: Changing, token: string, account: { id: string; email: string }) {
  const { workspace, inside, invite } = await openInvitation(c, token)
  if (!invite && !(await findWorkspaces(c.queries, account.id)).includes(workspace)) throw linkExpired()
  if (invite?.user_email && invite.user_email !== account.email) {
    const message = `This invitation is for ${invite.user_email}. Please sign in with that address.`
    throw new Refusal(403, 'OTHER_ACCOUNT', message)
  }
  // Whoever was removed comes back when they are invited again, not with a link that they have kept.
  const [earlier] = await inside.list('WorkspaceMembership', { query: { user_id: account.id, status: 'deactivated' } })
  if (invite && earlier && earlier.updated_date > invite.updated_date) throw linkExpired()
  if (invite) await addMember(c, workspace, account, { role_id: invite.role_id, access_mode: invite.access_mode })
  if (invite?.user_email) await inside.remove('WorkspaceInvite', invite.id)
  return inside.get('Workspace', workspace)
}

/** Mails the link of an invitation. */
export const sendInvitation = job<{ workspace: string; invite: string }>('sendInvitation')

interface Invitation {
  /** Without it, whoever holds the link may come. */
  user_email?: string
  role_id: string
  access_mode?: 'FULL' | 'EMAIL_ONLY'
  language: Language
  expires_at?: string
}

/** Writes an invitation down, or anew with another role for somebody who has one. */
export async function invite(c: Changing, workspace: string, invitation: Invitation) {
  const inside = c.systemIn(workspace)
  const expires_at = new Date(Date.now() + 30 * 24 * 3_600_000).toISOString()
  const { user_email } = invitation
  const [earlier] = user_email ? await inside.list('WorkspaceInvite', { query: { user_email } }) : []
  return earlier
    ? inside.update('WorkspaceInvite', earlier.id, { expires_at, ...invitation })
    : inside.create('WorkspaceInvite', { expires_at, ...invitation })
}
