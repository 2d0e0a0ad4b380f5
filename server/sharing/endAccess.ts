import { withoutTaskRecipient } from '#common/access/sharing.ts'
import type { Changing, Follower, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { closeTo } from '#server/core/reach/closeTo.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { findTasksOpenTo } from '#server/sharing/queries.ts'
import { changeTasks } from '#server/tasks/shared/changeTask.ts'

const without = (emails: string[] | undefined, email: string) => emails?.filter(each => each !== email)
const all = { limit: 100_000 }

/** With more tasks than these, whoever removes somebody would wait. */
const AT_ONCE = 500
const closeTasks = job<{ workspace: string; email: string }>('closeTasksToLeaver')

/** What is assigned to them stays theirs, and so does what they reach as one of a partner's people. Answers whether there may be more. */
async function closeSomeTasks(c: Changing, email: string) {
  const { workspace } = c.caller
  const tasks = await findTasksOpenTo(c.queries, workspace, email, AT_ONCE)
  if (!tasks.length || (await (await openColleagues(c.queries, workspace)).find(email))) return false
  const close = (task: Parameters<typeof withoutTaskRecipient>[0] & { member_emails?: string[] }) => ({
    ...withoutTaskRecipient(task, email),
    member_emails: without(task.member_emails, email),
  })
  await changeTasks(c, tasks, close, true)
  return tasks.length === AT_ONCE
}

/** Whoever was removed comes back to nothing that was theirs by a team or by their name. */
const endAccess: Follower = async (changes, c) => {
  for (const { id, workspaceId, changed } of changes) {
    if ((changed as { status?: { to: unknown } }).status?.to !== 'deactivated') continue
    const inside = c.systemIn(workspaceId)
    const { user_email: email } = await inside.get('WorkspaceMembership', id)
    for (const team of await inside.list('Team', { query: { member_emails: email }, ...all }))
      // What a partner says of its people stands in the terms with them.
      if (!team.interaction_id)
        await inside.update('Team', team.id, ({ member_emails, leader_emails }) => ({
          member_emails: member_emails.filter(each => each !== email),
          leader_emails: without(leader_emails, email),
        }))
    await closeTo([email], workspaceId, inside, c.queries)
    if (await closeSomeTasks(c, email)) await c.start(closeTasks, { workspace: workspaceId, email })
  }
}

export function serveLeavers(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  f.follow('WorkspaceMembership', endAccess)
  f.job(closeTasks, async ({ workspace, email }, { change }) => {
    while (await change(c => closeSomeTasks(c.as(systemOf(workspace)), email)));
  })
}
