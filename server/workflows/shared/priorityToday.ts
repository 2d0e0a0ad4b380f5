import type { RecordOf } from '#common/core/records.ts'
import { fitPriority, normalizePriorityValue, prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'
import type { Changing } from '#server/core/feature.ts'
import { readPriorities } from '#server/workflows/shared/readPriorities.ts'

type Place = Pick<Partial<RecordOf<'Task'>>, 'list_id' | 'space_id' | 'personal_list' | 'personal_list_owner_email'>

/**
 * The priority that a rule or a template means, which may be older than the priorities of the place: the same one, or the one that has
 * taken its place there.
 */
export async function priorityToday(c: Changing, place: Place, named: string) {
  const priority = normalizePriorityValue(named)
  const [list] = place.list_id ? await c.asSystem.list('List', { query: { id: place.list_id } }) : []
  const catalog = toPriorityCatalog(await readPriorities(c, place.personal_list_owner_email ?? c.caller.email))
  return fitPriority(priority, prioritiesForTask(catalog, { ...place, space_id: list?.space_id }), []) ?? priority
}
