import type { followSubtasks as declared } from '#common/comments/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { mayChangeTask, taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import type { Changing } from '#server/core/feature.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

/** Goes through all that lies in a task, as far as the caller may decide about it. */
export async function followSubtasks({ task_id, email, isOn }: InputOf<typeof declared>, c: Changing): Promise<object> {
  for (const { id } of await c.list('Task', { query: { parent_task_id: task_id }, limit: 10_000 })) {
    const standing = await standingOn(c, id)
    await changeTask(c, id, task => {
      const { followers = [] } = task
      if (followers.includes(email) === isOn) return {}
      const patch = { followers: isOn ? [...followers, email] : followers.filter(other => other !== email) }
      return mayChangeTask(taskCapabilities(task, standing), task, patch, c.caller.email) ? patch : {}
    })
    await followSubtasks({ task_id: id, email, isOn }, c)
  }
  return {}
}
