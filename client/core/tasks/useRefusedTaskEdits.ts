import { useSyncExternalStore } from 'react'
import { byAge } from '#client/core/tasks/keptEdits.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { subscribeToTaskEdits } from '#client/core/tasks/useUnsentTaskEdits.ts'

/** Fields in which people write. Nothing is lost when another change is refused: people are only told of it. */
export const writtenFields = ['title', 'description', 'action_items', 'custom_fields_values']

/** What people have written and the server has refused, and what was half typed in a task that they can change no more. */
export const findRefusedTaskEdits = (draftsOf?: string) =>
  taskEditStore
    .pending()
    .filter(({ state, task_id }) => state === 'REVIEW_REQUIRED' || (state === 'DRAFT' && task_id === draftsOf))
    .filter(({ operation, patch }) => operation !== 'delete' && writtenFields.some(field => patch[field]))
    .toSorted(byAge)

export function useRefusedTaskEdits(draftsOf?: string) {
  const found = () =>
    findRefusedTaskEdits(draftsOf)
      .map(({ mutation_id, storage_updated_at }) => `${mutation_id} ${storage_updated_at}`)
      .join()
  return useSyncExternalStore(subscribeToTaskEdits, found) ? findRefusedTaskEdits(draftsOf) : []
}
