import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Follower } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/tasks/copy.ts'

/** Whoever takes somebody out of the workspace, or its owner, learns which open tasks wait for nobody now. */
export const tellOfLeftTasks: Follower<'WorkspaceMembership'> = async (changes, c) => {
  for (const { id, workspaceId: workspace, action, changed } of changes) {
    if (action !== 'updated' || !changed.status) continue
    const inside = c.systemIn(workspace)
    const [left] = await inside.list('WorkspaceMembership', { query: { id, status: 'deactivated' }, limit: 1 })
    if (!left) continue
    const { user_email: email } = left
    const { owner_email } = await inside.get('Workspace', workspace)
    const { find } = await openColleagues(c.queries, workspace)
    const reader = (c.caller.email !== email && (await find(c.caller.email))) || (await find(owner_email))
    if (!reader) continue
    // What only the one who has left could see is no concern of others.
    const query = { assignee_emails: email, is_completed: false, is_archived: false }
    const [tasks] = await c.as(reader).group('Task', { query })
    if (!tasks?.count) continue
    const [person] = await findPeople(c.queries, [email])
    await c.start(notify, {
      to: [reader.account],
      event: 'approvals',
      type: 'TASKS_LEFT',
      title: inEachLanguage(language =>
        textIn(language)('Open tasks of {0} wait for somebody else: {1}', person?.full_name || email, tasks.count),
      ),
      message: inEachLanguage(language => textIn(language)('Assign them to a colleague.')),
      url: `/Reports?planning=1&p_person=${encodeURIComponent(email)}`,
      workspace,
    })
  }
}
