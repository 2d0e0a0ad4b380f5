import { resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import type { Reading } from '#server/core/feature.ts'
import { contextOfTask } from '#server/fields/shared/findTaskFields.ts'

/** The fields of a task, also for those who reach the task and not the list around it. */
export async function readTaskFields({ task_id }: { task_id: string }, c: Reading) {
  const task = await c.asSystem.get('Task', task_id)
  const [context, fields] = await Promise.all([
    contextOfTask(c.asSystem, task),
    c.asSystem.list('CustomField', { sort: 'order', limit: 2000 }),
  ])
  // Personal fields are their owner's alone.
  const personalOwnerEmail = context.personalOwnerEmail === c.caller.email ? c.caller.email : null
  return resolveVisibleCustomFields(fields, { ...context, personalOwnerEmail })
}
