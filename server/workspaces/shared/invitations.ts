import type { Language } from '#common/core/text/language.ts'
import { closeLinks, openLink } from '#server/core/accounts/links.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs.ts'

/** What links in invitations are for. They open "<workspace>/<invitation>". */
export const purpose = 'workspace-invite'

/** The invitation that a link belongs to. */
export async function findInvitation(c: Changing, token: string) {
  const subject = await openLink(c.queries, purpose, token)
  const [workspace = '', id = ''] = subject.split('/')
  const inside = c.systemIn(workspace)
  return { subject, inside, invite: await inside.get('WorkspaceInvite', id) }
}

/** Takes somebody into the workspace that invited them, and answers it. */
export async function acceptInvitation(c: Changing, token: string, account: { id: string; email: string }) {
  const { subject, inside, invite } = await findInvitation(c, token)
  if (invite.user_email !== account.email) {
    const message = `This invitation is for ${invite.user_email}. Please sign in with that address.`
    throw new Refusal(403, 'OTHER_ACCOUNT', message)
  }
  await closeLinks(c.queries, purpose, subject)
  await inside.remove('WorkspaceInvite', invite.id)
  const membership = {
    user_id: account.id,
    user_email: account.email,
    role_id: invite.role_id,
    status: 'active',
  } as const
  const [earlier] = await inside.list('WorkspaceMembership', { query: { user_id: account.id } })
  if (earlier) await inside.update('WorkspaceMembership', earlier.id, membership)
  else await inside.create('WorkspaceMembership', { id: `${invite.workspace_id}-${account.id}`, ...membership })
  return inside.get('Workspace', invite.workspace_id!)
}

/** Mails the link of an invitation. */
export const sendInvitation = job<{ workspace: string; invite: string }>('sendInvitation')

interface Invitation {
  user_email: string
  role_id: string
  language: Language
}

/** Invites somebody by e-mail, or once more with another role. */
export async function invite(c: Changing, workspace: string, { user_email, role_id, language }: Invitation) {
  const inside = c.systemIn(workspace)
  const expires_at = new Date(Date.now() + 30 * 24 * 3_600_000).toISOString()
  const [earlier] = await inside.list('WorkspaceInvite', { query: { user_email } })
  const invitation = earlier
    ? await inside.update('WorkspaceInvite', earlier.id, { role_id, language, expires_at })
    : await inside.create('WorkspaceInvite', { user_email, role_id, language, expires_at })
  await c.start(sendInvitation, { workspace, invite: invitation.id })
  return invitation
}
