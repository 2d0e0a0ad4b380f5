import type { RecordOf } from '#common/core/records.ts'
import { isBuiltInPriority, prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'
import type { Changing } from '#server/core/feature.ts'
import { readPriorities } from '#server/workflows/shared/readPriorities.ts'

type Task = Pick<
  Partial<RecordOf<'Task'>>,
  'priority' | 'list_id' | 'space_id' | 'personal_list' | 'personal_list_owner_email'
>

/** A priority that people have added may be missing where a task comes to lie: there it gets the built-in one of its level. */
export async function priorityAfterMove(c: Changing, before: Task, after: Task) {
  const { priority } = after
  if (!priority || isBuiltInPriority(priority)) return {}
  const owner = after.personal_list_owner_email ?? before.personal_list_owner_email
  const catalog = toPriorityCatalog(await readPriorities(c, owner))
  const isThis = ({ value }: { value: string }) => value === priority
  if (prioritiesForTask(catalog, after).some(isThis)) return {}
  return { priority: prioritiesForTask(catalog, before).find(isThis)?.level ?? 'normal' }
}
