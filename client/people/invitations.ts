import { type NewInvitation, workspaceInvites } from '#client/account/shared/workspaceInvites.ts'
import { textIn } from '#client/people/copy.ts'

/** Mails somebody an invitation. It stands also if the mail fails, which is said. Answers whether that is still on its way. */
export async function sendInvitation(workspaceId: string, invitation: NewInvitation) {
  const { delivery } = await workspaceInvites.create(workspaceId, invitation)
  if (delivery.status === 'failed') throw new Error(textIn()('The email could not be sent.'))
  return delivery.status === 'waiting'
}

/** Makes a link that lets whoever holds it into the workspace, for 30 days. */
export async function createInvitationLink(workspaceId: string, as: Pick<NewInvitation, 'role_id' | 'access_mode'>) {
  const { token } = await workspaceInvites.create(workspaceId, { ...as, expires_in_days: 30 })
  return `${window.location.origin}/invite/${encodeURIComponent(token!)}`
}
