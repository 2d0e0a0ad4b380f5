import { useTaskStatuses } from '#client/tasks/detail/useTaskStatuses.ts'
import type { Counts } from '#common/core/search.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption, statusKey, type StatusRecord } from '#common/tasks/statusVocabulary.ts'

/** The statuses among which the tasks of a list choose. */
export const useListStatuses = ({ id, ...list }: { id: string; space_id: string; workspace_id?: string | null }) =>
  useTaskStatuses({ ...list, list_id: id })

export interface CountedStatus {
  status: StatusRecord
  /** What tasks store for it, in however many ways. */
  values: string[]
  count: number
}

/**
 * The statuses in their order with the tasks that have them, and after them those that only tasks still know. What people read as one,
 * such as the "To do" of several spaces, is one.
 */
export function countStatuses(statuses: readonly StatusRecord[], counts: Counts = {}): CountedStatus[] {
  const known = new Map(statuses.map(status => [status, { status, values: [status.value ?? ''], count: 0 }]))
  const unknown: CountedStatus[] = []
  for (const [value, count] of Object.entries(counts)) {
    const counted = known.get(findStatusOption(statuses, { status: value })!)
    if (!counted) unknown.push({ status: { value }, values: [value], count })
    else {
      counted.count += count
      if (!counted.values.includes(value)) counted.values.push(value)
    }
  }
  const byName = new Map<string, CountedStatus>()
  for (const each of [...known.values(), ...unknown]) {
    const name = statusKey(localizedStatusLabel(each.status, 'en'))
    const alike = byName.get(name)
    if (!alike) byName.set(name, each)
    else {
      alike.count += each.count
      alike.values.push(...each.values)
    }
  }
  return [...byName.values()]
}
