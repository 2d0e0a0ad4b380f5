import { useMemo } from 'react'
import { usePersonalWorkflow } from '#client/core/tasks/usePersonalWorkflow.ts'
import type { TaskPlace } from '#client/tasks/TaskTable.tsx'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import { statusKey, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { statusProgressRank } from '#common/tasks/statusWorkflow.ts'
import { createStatusesResolver } from '#common/tasks/taskStatusState.ts'

/**
 * For a `TaskTable` with tasks from all over a workspace: what each of them goes by where it lies, and the statuses of all
 * places in one row, each once.
 */
export function useTaskPlaces(workspaceId?: string) {
  const { spaces, lists, isLoading } = usePlaces(workspaceId)
  const own = usePersonalWorkflow({ workspaceId })
  const personalStatuses = own.workflow?.statuses
  const places = useMemo(() => {
    const statusesOf = createStatusesResolver({ spaces, personalStatuses })
    const listById = new Map(lists.map(list => [list.id, list]))
    const placeOf = (task: Pick<RecordOf<'Task'>, 'list_id' | 'space_id' | 'personal_list'>): TaskPlace => {
      const list = listById.get(task.list_id ?? '')
      return { statuses: statusesOf(task), list, level: list || task.personal_list || isLoading ? undefined : null }
    }
    const known = new Map<string, StatusRecord>()
    const workflows = [
      ...lists.map(({ id, space_id }) => statusesOf({ list_id: id, space_id })),
      statusesOf({ personal_list: true }),
    ]
    for (const status of workflows.flat()) {
      const key = statusKey(status.value)
      if (!known.has(key)) known.set(key, status)
    }
    const statuses = [...known.values()].toSorted((one, other) => statusProgressRank(one) - statusProgressRank(other))
    return { statuses, placeOf }
  }, [spaces, lists, personalStatuses, isLoading])
  return { ...places, isLoading: isLoading || own.isLoading }
}
