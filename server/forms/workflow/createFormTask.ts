import { hasPermission } from '#common/access/permissions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { createFormTask as CreateFormTask } from '#common/forms/workflow/functions.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { takeOpenResponse } from '#server/forms/workflow/readers.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'

/** Makes a task of a response in the list of its form. Whoever comes second gets the one that is there. */
export async function createFormTask(
  { responseId, title, description }: InputOf<typeof CreateFormTask>,
  c: Changing,
): Promise<AnswerOf<typeof CreateFormTask>> {
  const { task_id, form_id } = await takeOpenResponse(c, responseId)
  const [made] = task_id ? await c.asSystem.list('Task', { query: { id: task_id }, limit: 1 }) : []
  if (made) return c.get('Task', made.id)
  if (!hasPermission(c.caller.permissions, 'tasks.edit')) throw forbidden()
  const { target_list_id } = await c.asSystem.get('Form', form_id)
  const { id } = await createTask(c, {
    title,
    description,
    list_id: target_list_id,
    source_form_id: form_id,
    source_form_response_id: responseId,
  })
  await c.asSystem.update('FormResponse', responseId, { task_id: id })
  return { id, title }
}
