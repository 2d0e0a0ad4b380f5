import type { Draft } from '#common/core/records.ts'
import { savedTemplateItem, toTaskInitialValues } from '#common/templates/taskTemplates.ts'
import type { Changing } from '#server/core/feature.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'
import { priorityAfterMove } from '#server/workflows/shared/priorityAfterMove.ts'
import { priorityToday } from '#server/workflows/shared/priorityToday.ts'

export const countUse = (id: string, c: Changing) =>
  c.asSystem.update('TaskTemplate', id, ({ use_count = 0 }) => ({
    use_count: use_count + 1,
    last_used_date: new Date().toISOString(),
  }))

/** Makes a task of what somebody has saved, where the caller may add some. What `own` says counts more. */
export async function createFromTemplate(c: Changing, template_id: string, own: Partial<Draft<'Task'>>) {
  const template = await c.get('TaskTemplate', template_id)
  const { title = template.name, ...values } = toTaskInitialValues(savedTemplateItem(template))
  const { space_id } = own.list_id ? await c.get('List', own.list_id) : {}
  const draft = { ...values, title, ...own }
  const priority = draft.priority && (await priorityToday(c, draft, draft.priority))
  const fitting = space_id ? await priorityAfterMove(c, {}, { ...draft, priority, space_id }) : {}
  const task = await createTask(c, { ...draft, ...(priority && { priority }), ...fitting })
  await countUse(template_id, c)
  return task
}
