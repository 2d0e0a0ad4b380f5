import { isPlatformAdminEmail } from '#common/access/identities.ts'
import type { OperatorRole } from '#common/access/operators.ts'
import { builtInRoleId } from '#common/roles/roleLevels.ts'
import type { AppointedRole } from '#common/support/staff/people.ts'
import { logOperation } from '#server/console/shared/operators.ts'
import { mailPasswordLink } from '#server/console/shared/passwordMail.ts'
import { createAccount, findAccount, readAccount, updateAccount } from '#server/core/accounts/accounts.ts'
import { noPassword } from '#server/core/accounts/passwords.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import type { Settings } from '#server/core/settings.ts'
import { notVerified } from '#server/support/errors.ts'
import { mayOpenCategory } from '#server/support/openCase.ts'
import { amongStaff, categoryOfList, findHost, keepTeam, teamRoles } from '#server/support/staffWorkspace.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { deactivateMember } from '#server/workspaces/shared/deactivateMember.ts'
import { addMember, invite, sendInvitation } from '#server/workspaces/shared/invitations.ts'

/** Gives somebody a role, wherever their account comes from. Whoever has none yet gets a mail with the way in. */
export async function appoint(
  c: Changing,
  { email, full_name = '', role }: { email: string; full_name?: string; role: AppointedRole },
  settings: Settings,
) {
  const host = c.as(await findHost(c, settings))
  const workspace = settings.STAFF_WORKSPACE
  const role_id = builtInRoleId(workspace, 'user')
  const known = await findAccount(c.queries, email)
  const id =
    known?.id ?? (await createAccount(c.queries, { email, password: noPassword, full_name, made_in: workspace }))
  if (known && !(await readAccount(c.queries, id)).email_verified) throw notVerified()
  if (!known) {
    await addMember(host, workspace, { id, email }, { role_id })
    await mailPasswordLink(c, id, 'newStaff')
  } else if (!(await findWorkspaces(c.queries, id)).includes(workspace)) {
    // Whoever has an account decides themselves where they belong.
    const language = (await readAccount(c.queries, id)).language_preference ?? 'en'
    const invitation = await invite(host, workspace, { user_email: email, role_id, language })
    await c.start(sendInvitation, { workspace, invite: invitation.id })
  }
  await changeRole(c, id, role, settings)
  return { id }
}

/** The role counts from the next call on. The teams of the staff follow, and with them whoever sees which cases. */
export async function changeRole(c: Changing, id: string, role: AppointedRole | null, settings: Settings) {
  const { email, operator_role, role: standing, email_verified } = await readAccount(c.queries, id)
  if (email_verified && email === settings.PLATFORM_ADMINS[0])
    throw wrongInput('The owner of the platform is whoever its settings name first.')
  const isNamed = isPlatformAdminEmail(email, { ...noSettings, platformAdminEmails: settings.PLATFORM_ADMINS })
  await updateAccount(c.queries, id, {
    operator_role: role ?? '',
    // Those whom the settings name run the platform anyway, and others for as long as they have a role.
    ...(!isNamed && standing !== 'SUPER_ADMIN' && { role: role ? 'STAFF' : 'USER' }),
  })
  const host = amongStaff(c.as(await findHost(c, settings)), settings)
  for (const each of teamRoles) {
    const { id: team, member_emails } = await keepTeam(host, settings, each)
    const isIn = member_emails.includes(email)
    if (isIn === (each === role)) continue
    const others = member_emails.filter(member => member !== email)
    await host.update('Team', team, { member_emails: isIn ? others : [...others, email] })
  }
  await handBack(host, email, role, settings)
  if (!role) await leaveStaff(host, email, settings)
  await logOperation(c, {
    action: 'staff.role_changed',
    summary: 'Somebody has another role on the platform.',
    target: { type: 'Account', id, name: email },
    changes: { from: operator_role as OperatorRole | '', to: role ?? '' },
  })
  return { id }
}

/** Whoever is assigned to a task may read it, so cases that somebody may not open any more go back to their team. */
async function handBack(host: Changing, assignee_email: string, role: OperatorRole | null, settings: Settings) {
  const tasks = await host.list('Task', { query: { assignee_email }, limit: 10_000, projection: 'task_list' })
  for (const { id, list_id } of tasks) {
    const category = categoryOfList(settings, list_id)
    if (category && !mayOpenCategory(role, category)) await changeTask(host, id, () => ({ assignee_emails: [] }))
  }
}

/** The staff's workspace holds the questions of all customers: without a role nobody stays there, or comes by an earlier invitation. */
async function leaveStaff(host: Changing, user_email: string, { STAFF_WORKSPACE }: Settings) {
  const inside = host.systemIn(STAFF_WORKSPACE)
  const { owner_email } = await inside.get('Workspace', STAFF_WORKSPACE)
  if (user_email === owner_email) return
  for (const { id } of await inside.list('WorkspaceInvite', { query: { user_email } }))
    await inside.remove('WorkspaceInvite', id)
  for (const { id } of await inside.list('WorkspaceMembership', { query: { user_email, status: 'active' } }))
    await deactivateMember(host, STAFF_WORKSPACE, id)
}

const noSettings = { staffWorkspaceId: '', previewEmails: [], operatorRolesWithApps: [] }

export async function sendWelcomeAgain(c: Changing, id: string) {
  const { operator_role, email_verified } = await readAccount(c.queries, id)
  if (!operator_role || email_verified) throw wrongInput('This person has been here already.')
  await mailPasswordLink(c, id, 'newStaff')
  return { id }
}
