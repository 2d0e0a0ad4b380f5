import { usePreference } from '#client/core/device/usePreference.ts'
import {
  normalizeSortDirection,
  normalizeSortField,
  normalizeStatusFilters,
  type SortDirection,
  type TaskSortField,
} from '#common/tasks/taskListSorting.ts'

/** How somebody looks at a list. */
export interface ListPreferences {
  groupBy: 'status' | 'none'
  sortField: TaskSortField
  sortDirection: SortDirection
  /** The keys of the statuses that show. None means all. */
  statusFilters: string[]
  /** The sections that are folded, by the keys of their statuses. */
  folded: string[]
}

function read(stored: unknown): ListPreferences {
  const { groupBy, sortField, sortDirection, statusFilters, folded } = Object(stored) as Partial<ListPreferences>
  return {
    groupBy: groupBy === 'none' ? 'none' : 'status',
    sortField: normalizeSortField(sortField),
    sortDirection: normalizeSortDirection(sortDirection),
    statusFilters: normalizeStatusFilters(statusFilters ?? []),
    folded: normalizeStatusFilters(folded ?? []),
  }
}

/** Each list keeps its own look, on this device. */
export function useListPreferences(listId: string) {
  const [preferences, change] = usePreference(`ririda:list-view:${listId}`, read)
  const set = (patch: Partial<ListPreferences>) => change(now => ({ ...now, ...patch }))
  return [preferences, set] as const
}
