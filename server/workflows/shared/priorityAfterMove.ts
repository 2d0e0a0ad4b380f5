import type { RecordOf } from '#common/core/records.ts'
import { isBuiltInPriority, prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'
import type { Changing } from '#server/core/feature.ts'

type Task = Pick<Partial<RecordOf<'Task'>>, 'priority' | 'list_id' | 'space_id' | 'personal_list'>

/** A priority that people have added may be missing where a task comes to lie: there it gets the built-in one of its level. */
export async function priorityAfterMove(c: Changing, before: Task, after: Task) {
  const { priority } = after
  if (!priority || isBuiltInPriority(priority)) return {}
  const catalog = toPriorityCatalog(await c.asSystem.list('PriorityWorkflow', { limit: 10_000 }))
  const isThis = ({ value }: { value: string }) => value === priority
  if (prioritiesForTask(catalog, after).some(isThis)) return {}
  return { priority: prioritiesForTask(catalog, before).find(isThis)?.level ?? 'normal' }
}
