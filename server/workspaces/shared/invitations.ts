import { type Standing, standingOf } from '#common/access/standing.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { Draft, RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { canDoMore } from '#common/workspaces/canDoMore.ts'
import type { acceptWorkspaceInvite } from '#common/workspaces/functions.ts'
import { mayInviteAs } from '#common/workspaces/mayInviteAs.ts'
import { findPeople, readAccount } from '#server/core/accounts/accounts.ts'
import { makeLink, openLink } from '#server/core/accounts/links.ts'
import { endForeignSessions } from '#server/core/accounts/sessions.ts'
import { linkExpired } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { findPeople as findStandings, findWorkspaces } from '#server/core/reach/people.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { settleInboxItems } from '#server/inbox/shared/settleInboxItems.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/workspaces/copy.ts'
import { otherAccount } from '#server/workspaces/errors.ts'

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
  return takeInvitation(c, workspace, id)
}

async function takeInvitation(c: Changing, workspace: string, id: string) {
  const inside = c.systemIn(workspace)
  const [invite] = await inside.list('WorkspaceInvite', { query: { id } })
  return { workspace, inside, invite }
}

/** The invitation that a link belongs to, and its workspace. */
export async function findInvitation(c: Changing, token: string) {
  const { workspace, inside, invite } = await openInvitation(c, token)
  if (!invite || !(await isStanding(c, invite))) throw linkExpired()
  return { invite, workspace: await inside.get('Workspace', workspace) }
}

/** Whether somebody lets others in with this role: nobody does who could do less than these then. */
export function mayLetIn(
  host: Pick<Standing, 'standing' | 'permissions'>,
  role: RecordOf<'Role'>,
  workspace: RecordOf<'Workspace'>,
) {
  const future = standingOf({ workspace, role, membership: { user_email: '', role_id: role.id, status: 'active' } })
  return mayInviteAs(host.permissions, role) && !(future && canDoMore(future, host))
}

const all = { limit: 10_000 }

/**
 * Those of these invitations that still let somebody in: their makers could make them today. Whoever was removed comes back with none of
 * their own, not even in another account. They hold again once somebody else has invited the person anew.
 */
export async function findStanding(c: Changing, workspace: string, invites: readonly RecordOf<'WorkspaceInvite'>[]) {
  if (!invites.length) return []
  const inside = c.systemIn(workspace)
  const query = { user_email: [...new Set(invites.map(({ created_by }) => created_by))] }
  const hosts = await inside.list('WorkspaceMembership', { query, ...all })
  const accounts = hosts.map(({ user_id }) => user_id)
  const people = await findStandings(c.queries, accounts, workspace)
  const [roles, home] = [await inside.list('Role', all), await inside.get('Workspace', workspace)]
  return invites.filter(({ created_by, role_id, expires_at }) => {
    const at = hosts.findIndex(({ user_email }) => user_email === created_by)
    const role = roles.find(({ id }) => id === role_id)
    // The platform invites people too, and belongs to no workspace.
    const isOpen = at < 0 || (people[at] && role && mayLetIn(people[at], role, home))
    return isOpen && Date.parse(expires_at) > Date.now()
  })
}
const isStanding = async (c: Changing, invite: RecordOf<'WorkspaceInvite'>) =>
  (await findStanding(c, invite.workspace_id!, [invite])).length > 0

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
  // Whichever way they come, nothing else asks them to, or would count as their invitation once they are removed.
  for (const { id } of await inside.list('WorkspaceInvite', { query: { user_email } })) {
    await inside.remove('WorkspaceInvite', id)
    const metadata = { invitation_status: 'accepted' }
    await c.start(settleInboxItems, { account: user_id, group: id, metadata })
  }
  const [earlier] = await inside.list('WorkspaceMembership', { query: { user_id } })
  if (earlier?.status === 'active') return earlier
  await endForeignSessions(c.queries, user_id, workspace)
  const active = { ...membership, user_id, user_email, status: 'active' } as const
  const { access_mode = 'FULL', member_type = '', was_email_only = false } = membership
  const limits = { access_mode, member_type, was_email_only }
  return earlier
    ? inside.update('WorkspaceMembership', earlier.id, { permissions: [], ...active, ...limits })
    : inside.create('WorkspaceMembership', { id: fixedId(workspace, user_id), ...active })
}

/**
 * Takes somebody into the workspace that invited them, and answers it. Once they are there, the link leads there and
 * changes nothing more.
 */
export const acceptInvitation = async (c: Changing, token: string, account: Newcomer) =>
  enter(c, await openInvitation(c, token), account)

/** The same without the link, for the owner of the address to which it went: they have found it in their inbox. */
export async function acceptOwnInvitation(
  c: Changing,
  { workspaceId, inviteId }: InputOf<typeof acceptWorkspaceInvite>,
) {
  const { account: id, email } = c.caller
  const found = await takeInvitation(c, workspaceId, inviteId)
  const { invite } = found
  const isOwn = invite?.user_email === email && (await readAccount(c.queries, id)).email_verified
  if (invite && !isOwn) throw linkExpired()
  return { workspace: await enter(c, found, { id, email }) }
}

interface Newcomer {
  id: string
  email: string
}

async function enter(
  c: Changing,
  { workspace, inside, invite }: Awaited<ReturnType<typeof takeInvitation>>,
  account: Newcomer,
) {
  if (!invite && !(await findWorkspaces(c.queries, account.id)).includes(workspace)) throw linkExpired()
  if (invite?.user_email && invite.user_email !== account.email) throw otherAccount(invite.user_email)
  // Whoever was removed comes back when they are invited again, not with a link that they have kept.
  const [earlier] = await inside.list('WorkspaceMembership', { query: { user_id: account.id, status: 'deactivated' } })
  if (invite && earlier && earlier.updated_date > invite.updated_date) throw linkExpired()
  if (invite && !(await isStanding(c, invite))) throw linkExpired()
  if (invite) await addMember(c, workspace, account, { role_id: invite.role_id, access_mode: invite.access_mode })
  return inside.get('Workspace', workspace)
}

/**
 * These let nobody in any more, whatever their makers may do one day. Others see that, and can invite the same people anew, who need not answer
 * until then.
 */
export async function endInvitations(c: Changing, workspace: string, invites: readonly RecordOf<'WorkspaceInvite'>[]) {
  const expires_at = new Date().toISOString()
  const open = invites.flatMap(invite => (invite.expires_at > expires_at ? invite.id : []))
  for (const id of open) await c.systemIn(workspace).update('WorkspaceInvite', id, { expires_at })
  await settleForAll(c, open)
}

/** Closes an invitation with its link. Whoever has it in their inbox need not answer any more. */
export async function withdraw(c: Changing, workspace: string, { id, user_email }: RecordOf<'WorkspaceInvite'>) {
  await c.systemIn(workspace).remove('WorkspaceInvite', id)
  const [person] = user_email ? await findPeople(c.queries, [user_email]) : []
  if (person) await c.start(settleInboxItems, { account: person.id, group: id })
}

/** Mails the link of an invitation. */
export const sendInvitation = job<{ workspace: string; invite: string }>('sendInvitation', { sends: 'mail' })

interface Invitation {
  /** Without it, whoever holds the link may come. */
  user_email?: string
  role_id: string
  access_mode?: 'FULL' | 'EMAIL_ONLY'
  language: Language
  expires_at?: string
}

/** Writes an invitation down. For somebody who has one it takes the place of that, whose link goes on to work. */
export async function invite(c: Changing, workspace: string, invitation: Invitation) {
  const inside = c.systemIn(workspace)
  const expires_at = new Date(Date.now() + 30 * 24 * 3_600_000).toISOString()
  const { user_email } = invitation
  const [earlier] = user_email ? await inside.list('WorkspaceInvite', { query: { user_email } }) : []
  if (earlier) await inside.remove('WorkspaceInvite', earlier.id)
  const written = await inside.create('WorkspaceInvite', { id: earlier?.id, expires_at, ...invitation })
  await tellInvited(c, written)
  return written
}

/** Tells somebody who has just shown that an address is theirs of the invitations that had gone there before. */
export const tellOfEarlier = job<{ account: string }>('tellOfEarlierInvitations')

/** Asks somebody no more for an answer to an invitation that has had its time. */
export const expireInvitation = job<{ workspace: string; account: string; invite: string; expires_at: string }>(
  'expireInvitation',
)

/** Whoever has an account finds the invitation in their inbox too, whichever workspace they are in. */
export async function tellInvited(
  c: Changing,
  { id, workspace_id, user_email, created_by, expires_at }: RecordOf<'WorkspaceInvite'>,
) {
  if (!user_email) return
  const [person] = await findPeople(c.queries, [user_email])
  if (!person || !(await readAccount(c.queries, person.id)).email_verified) return
  const workspace = workspace_id!
  const { name } = await c.systemIn(workspace).get('Workspace', workspace)
  const [host] = await findPeople(c.queries, [created_by])
  const hostName = host?.full_name || created_by
  await c.start(notify, {
    to: [person.id],
    event: 'approvals',
    type: 'SPACE_INVITE',
    title: inEachLanguage(language => textIn(language)('Join {0} on Ririda', name)),
    message: inEachLanguage(language => textIn(language)('{0} has invited you to the workspace {1}.', hostName, name)),
    url: '/Inbox',
    group: id,
    actor: created_by,
    metadata: { workspace_id },
    hasMail: true,
  })
  const question = { workspace, account: person.id, invite: id, expires_at }
  await c.start(expireInvitation, question, { after: new Date(expires_at) })
}
