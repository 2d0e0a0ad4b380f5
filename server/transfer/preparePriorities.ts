import { isBuiltInPriority, prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'
import type { ImportPlan } from '#common/transfer/importPlan.ts'
import type { Import } from '#server/transfer/openImport.ts'
import { readPriorities } from '#server/workflows/shared/readPriorities.ts'

/**
 * Answers what a priority of the file is where a task comes to lie: one that people have added may be missing there, and is then the
 * built-in one of its level.
 */
export async function preparePriorities({ change }: Import, { priorities = [] }: Pick<ImportPlan, 'priorities'>) {
  const catalog = toPriorityCatalog(await change(c => readPriorities(c, c.caller.email)))
  return (priority: string, place: Parameters<typeof prioritiesForTask>[1]) =>
    isBuiltInPriority(priority) || prioritiesForTask(catalog, place).some(({ value }) => value === priority)
      ? priority
      : (priorities.find(({ value }) => value === priority)?.level ?? 'normal')
}
export type PriorityOf = Awaited<ReturnType<typeof preparePriorities>>
