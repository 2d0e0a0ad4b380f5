import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import type { SearchResult } from '#common/search/results.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { DEFAULT_TASK_STATUSES } from '#common/tasks/statusWorkflow.ts'

/** The status of a task that was found, as it is called where the task lies. What lies in another workspace only says how far it is. */
export function useFoundStatus() {
  const { placeOf } = useTaskPlaces()
  return ({ status, list_id, space_id }: Pick<SearchResult, 'status' | 'list_id' | 'space_id'>): StatusRecord =>
    findStatusOption(placeOf({ list_id, space_id, personal_list: !list_id }).statuses, { status }) ??
    findStatusOption(DEFAULT_TASK_STATUSES, { status }) ?? { value: status }
}
