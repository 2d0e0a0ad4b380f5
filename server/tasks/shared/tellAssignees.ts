import type { RecordOf } from '#common/core/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/tasks/copy.ts'

type Task = RecordOf<'Task'>

/** Tells people that a task is theirs from now on, unless they have taken it themselves. */
export async function tellAssignees(c: Changing, task: Task, before?: Task) {
  const { id, title, list_id, workspace_id } = task
  const actor = c.caller.email
  const had = new Set([...(before?.assignee_emails ?? []), actor])
  const emails = (task.assignee_emails ?? []).filter(email => !had.has(email))
  if (!emails.length) return
  const people = await findPeople(c.queries, [...emails, actor])
  const name = people.find(({ email }) => email === actor)?.full_name || actor
  await c.start(notify, {
    to: people.filter(({ email }) => email !== actor).map(person => person.id),
    event: 'assignments',
    type: 'TASK_ASSIGNED',
    title: inEachLanguage(language => textIn(language)('{0} gave you a task', name)),
    message: title ?? '',
    url: list_id ? `/ListView?list_id=${encodeURIComponent(list_id)}` : '/',
    workspace: workspace_id ?? undefined,
    actor,
    group: `task ${id}`,
    task: id,
  })
}
