import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/tasks/functions.ts'
import { type TaskCapabilities, taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { isTaskClosed } from '#common/tasks/taskStatusState.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import { type Changing, replaceIn } from '#server/core/feature.ts'
import { withoutClosedFiles } from '#server/core/files/namedFiles.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

type Task = RecordOf<'Task'>

/** Either all of it has moved over afterwards, or nothing. */
export async function mergeTasks(
  { task_id, target_id }: InputOf<typeof functions.mergeTasks>,
  c: Changing,
): Promise<Task> {
  const task = await checkedTask(task_id, 'canArchive', c)
  checkIsOpen(await c.get('Task', target_id))
  await checkedTask(target_id, 'canEdit', c)
  if (await liesIn(target_id, task_id, c))
    throw wrongInput('A task cannot be merged into itself or into one of its subtasks.')
  const inside = { query: { parent_task_id: task_id, is_archived: false }, limit: 10_000 }
  const seen = new Set((await c.list('Task', inside)).map(({ id }) => id))
  // What others keep private there comes along, or it would be archived with the task. It stays theirs.
  const unseen = replaceIn(c, { caller: { ...c.caller, isSystem: true } })
  for (const { id } of await c.asSystem.list('Task', inside))
    await changeTask(seen.has(id) ? c : unseen, id, () => ({ parent_task_id: target_id }))
  const { description } = await withoutClosedFiles(c.queries, task_id, { description: task.description })
  const merged = await changeTask(c, target_id, target => {
    checkIsOpen(target) // somebody may just have merged it into this one
    return { description: [target.description, '---', task.title, description].filter(text => text?.trim()).join('\n') }
  })
  await changeTask(c, task_id, () => ({ is_archived: true }))
  return merged
}

function checkIsOpen(task: Task) {
  if (task.is_archived) throw wrongInput('This task is archived.')
  if (isTaskClosed(task)) throw wrongInput('This task is closed. Change its status to edit it again.')
}

async function checkedTask(id: string, wanted: keyof TaskCapabilities, c: Changing) {
  const task = await c.get('Task', id)
  if (!taskCapabilities(task, await standingOn(c, id))[wanted]) throw forbidden()
  return task
}

/** Whether a task is another one, or lies in it, however deep. */
async function liesIn(taskId: string, otherId: string, c: Changing) {
  const seen = new Set<string>()
  for (let id: string | null | undefined = taskId; id && !seen.has(id);) {
    if (id === otherId) return true
    seen.add(id)
    id = (await c.asSystem.get('Task', id)).parent_task_id
  }
  return false
}
