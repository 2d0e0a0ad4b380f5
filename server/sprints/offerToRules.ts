import { offerStep } from '#server/automations/shared/steps.ts'
import { wrongInput } from '#server/core/errors.ts'
import { editNow } from '#server/tasks/shared/editNow.ts'

offerStep({
  type: 'add_to_active_sprint',
  async run(_, { c, task }) {
    const { id, title, space_id } = task!
    const query = { space_id, status: 'active' } as const
    const [sprint] = space_id ? await c.asSystem.list('Sprint', { query, limit: 1 }) : []
    if (!sprint) throw wrongInput('There is no active sprint here.')
    await editNow(c, id, 'update', { sprint_id: sprint.id })
    return { affected: [{ type: 'task', id, label: title }] }
  },
})
offerStep({
  type: 'remove_from_sprint',
  async run(_, { c, task }) {
    await editNow(c, task!.id, 'update', { sprint_id: null })
    return { affected: [{ type: 'task', id: task!.id, label: task!.title }] }
  },
})
