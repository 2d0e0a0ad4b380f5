import { LINK_MODES, type LinkMode } from '#common/links/taskLinks.ts'
import { offerStep } from '#server/automations/shared/steps.ts'
import { wrongInput } from '#server/core/errors.ts'
import { linkTasks } from '#server/links/shared/linkTasks.ts'
import { editNow } from '#server/tasks/shared/editNow.ts'

offerStep({
  type: 'link_task',
  async run({ taskId = '', mode = 'RELATED' }, { c, task }) {
    if (!LINK_MODES.includes(mode as LinkMode)) throw wrongInput('Choose a relationship type.')
    const other = await c.get('Task', taskId)
    await linkTasks({ task_id: task!.id, target_id: other.id, mode: mode as LinkMode }, c)
    return { affected: [{ type: 'task', id: other.id, label: other.title }] }
  },
})
offerStep({
  type: 'create_linked_task',
  async run({ title = '', listId }, { c, task }) {
    const draft = { title: title.trim() || task!.title, list_id: listId || task!.list_id }
    const { task: made } = await editNow(c, `task-${crypto.randomUUID()}`, 'create', draft)
    await linkTasks({ task_id: made!.id, target_id: task!.id, mode: 'RELATED' }, c)
    return { affected: [{ type: 'task', id: made!.id, label: made!.title }] }
  },
})
