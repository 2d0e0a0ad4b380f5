import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { offerEvent } from '#server/automations/shared/events.ts'
import { offerStep } from '#server/automations/shared/steps.ts'
import { taskContext } from '#server/automations/shared/taskContext.ts'
import { forbidden } from '#server/core/errors.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'
import { addTimeEntry } from '#server/time/timeEntries.ts'

offerEvent({
  of: 'TimeEntry',
  types: ['task.time_logged'],
  find: ({ action }) => (action === 'created' ? ['task.time_logged'] : []),
  async read({ id }, inside) {
    const [entry] = await inside.list('TimeEntry', { query: { id } })
    const [task] = entry ? await inside.list('Task', { query: { id: entry.task_id } }) : []
    return task && { about: { kind: 'Task', id: task.id }, context: taskContext(task) }
  },
})

offerStep({
  type: 'log_task_time',
  async run({ minutes = 30 }, { c, task, rule }) {
    if (!taskCapabilities(task!, await standingOn(c, task!.id)).canLogTime) throw forbidden()
    const end = Date.now()
    const start_at = new Date(end - Number(minutes) * 60_000).toISOString()
    const entry = { task_id: task!.id, start_at, end_at: new Date(end).toISOString() }
    await addTimeEntry({ ...entry, is_billable: false, note: rule.name }, c)
    return { affected: [{ type: 'task', id: task!.id, label: task!.title }] }
  },
})
