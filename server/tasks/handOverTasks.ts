import { normalizeEmails } from '#common/access/principals.ts'
import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/tasks/functions.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { changeTasks } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

export async function handOverTasks({ from, to, task_ids: id }: InputOf<typeof functions.handOverTasks>, c: Changing) {
  const here = { query: { user_email: to, status: 'active' as const }, limit: 1 }
  if (!(await c.asSystem.list('WorkspaceMembership', here)).length) throw notFound()
  const theirs = await c.list('Task', { query: { id, assignee_emails: from }, limit: id.length })
  const mayEdit = await Promise.all(
    theirs.map(async task => taskCapabilities(task, await standingOn(c, task.id)).canEdit),
  )
  const tasks = theirs.filter((_, at) => mayEdit[at])
  await changeTasks(c, tasks, ({ assignee_emails = [] }) => ({
    assignee_emails: normalizeEmails((assignee_emails ?? []).map(email => (email === from ? to : email))),
  }))
  return { tasks: tasks.length }
}
