import { placesOfFields, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import type { Reading } from '#server/core/feature.ts'
import { contextOfTask } from '#server/fields/shared/findTaskFields.ts'

/** The fields of a task, also for those who reach the task and not the list around it. */
export async function readTaskFields({ task_id }: { task_id: string }, c: Reading) {
  const task = await c.asSystem.get('Task', task_id)
  const context = await contextOfTask(c.asSystem, task)
  // Not all of the workspace: each task can have fields of its own.
  const location_id = Object.values(placesOfFields(context)).flat()
  const fields = await c.asSystem.list('CustomField', { query: { location_id }, sort: 'order', limit: 2000 })
  // Personal fields are their owner's alone.
  const personalOwnerEmail = context.personalOwnerEmail === c.caller.email ? c.caller.email : null
  return resolveVisibleCustomFields(fields, { ...context, personalOwnerEmail })
}
