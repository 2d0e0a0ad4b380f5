import { countStatuses } from '#client/tasks/list/useListStatuses.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

/** These statuses in their order, each with how many of the tasks have it. */
export function countByStatus(statuses: readonly StatusRecord[], tasks: readonly RecordOf<'Task'>[]) {
  const counts: Record<string, number> = {}
  for (const { status } of tasks) counts[status ?? ''] = (counts[status ?? ''] ?? 0) + 1
  return countStatuses(statuses, counts)
}
