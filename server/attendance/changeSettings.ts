import { normalizeEmail, normalizeEmails } from '#common/access/principals.ts'
import type * as functions from '#common/attendance/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { saveSchedule } from '#server/admin/shared/saveSchedule.ts'
import { saveWorkspaceRecord } from '#server/admin/shared/saveWorkspaceRecord.ts'
import { hrRequired, needsSchedule, notHere, scheduleChanged } from '#server/attendance/errors.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { takePosts } from '#server/office/shared/takePosts.ts'

const HR = { role_key: 'HR', scope_type: 'WORKSPACE', scope_id: '' } as const
const all = { limit: 100_000 }

export async function updateSettings(
  { schedule, ...settings }: InputOf<typeof functions.updateWellbeingSettings>,
  c: Changing,
) {
  const [stored] = await c.asSystem.list('WorkspaceSchedule', { limit: 1 })
  if (schedule) {
    const { revision, ...chosen } = schedule
    if (stored && revision !== stored.record_revision) throw scheduleChanged()
    await saveSchedule(c, chosen)
  } else if (settings.onlineCheck?.enabled && !stored) throw needsSchedule()
  return saveWorkspaceRecord(c, 'WellbeingSettings', () => settings)
}

/** Gives the business role HR to these people, and takes it from all others. */
export async function saveHrApprovers({ emails }: InputOf<typeof functions.saveHrApprovers>, c: Changing) {
  const wanted = normalizeEmails(emails)
  if (!wanted.length) throw hrRequired()
  await takePosts(c)
  const query = { user_email: wanted, status: 'active' } as const
  const members = await c.asSystem.list('WorkspaceMembership', { query, ...all })
  if (members.length < wanted.length) throw notHere()
  const held = await c.asSystem.list('BusinessRoleAssignment', { query: HR, ...all })
  for (const { id, user_email } of held)
    if (!wanted.includes(normalizeEmail(user_email))) await c.asSystem.remove('BusinessRoleAssignment', id)
  const holders = new Set(held.map(({ user_email }) => normalizeEmail(user_email)))
  for (const user_email of wanted)
    if (!holders.has(user_email)) await c.asSystem.create('BusinessRoleAssignment', { ...HR, user_email })
  return { emails: wanted }
}

/** The workspace names those who hold the business role HR: they reach attendance whatever else they may do. */
export const followHr: Follower<'BusinessRoleAssignment'> = async (changes, c) => {
  for (const workspace of new Set(changes.map(({ workspaceId }) => workspaceId))) {
    const inside = c.systemIn(workspace)
    const held = await inside.list('BusinessRoleAssignment', { query: HR, ...all })
    const hr_approver_emails = normalizeEmails(held.map(({ user_email }) => user_email)).sort()
    const [known] = await inside.list('Workspace', { query: { id: workspace }, limit: 1 })
    if (known && known.hr_approver_emails?.join() !== hr_approver_emails.join())
      await inside.update('Workspace', workspace, { hr_approver_emails })
  }
}
