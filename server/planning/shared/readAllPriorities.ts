import { allPriorities, toPriorityCatalog } from '#common/tasks/priorities.ts'
import type { Reading } from '#server/core/feature.ts'

/** All priorities of the workspace in one list, with those of the caller's personal list: see `allPriorities`. */
export async function readAllPriorities({ asSystem, caller }: Pick<Reading, 'asSystem' | 'caller'>) {
  const workflows = await asSystem.list('PriorityWorkflow', { limit: 10_000 })
  const own = workflows.filter(({ scope_type, created_by }) => scope_type !== 'personal' || created_by === caller.email)
  return allPriorities(toPriorityCatalog(own))
}
