import type { RecordOf } from '#common/core/records.ts'
import {
  allPriorities,
  fitPriority,
  isBuiltInPriority,
  prioritiesForTask,
  toPriorityCatalog,
} from '#common/tasks/priorities.ts'
import type { Changing } from '#server/core/feature.ts'
import { readPriorities } from '#server/workflows/shared/readPriorities.ts'

type Task = Pick<
  Partial<RecordOf<'Task'>>,
  'priority' | 'list_id' | 'space_id' | 'personal_list' | 'personal_list_owner_email'
>

/** A priority that people have added may be missing where a task comes to lie. `before`: where it was, if it is not new. */
export async function priorityAfterMove(c: Changing, before: Task | null, after: Task) {
  const { priority } = after
  if (!priority || isBuiltInPriority(priority)) return {}
  const owner = after.personal_list_owner_email ?? before?.personal_list_owner_email ?? c.caller.email
  const catalog = toPriorityCatalog(await readPriorities(c, owner))
  const known = before ? prioritiesForTask(catalog, before) : allPriorities(catalog)
  // What a new task brings from elsewhere, as out of a file, nobody here knows.
  return { priority: fitPriority(priority, prioritiesForTask(catalog, after), known) ?? (before ? 'normal' : priority) }
}
