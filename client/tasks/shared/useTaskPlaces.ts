import { useMemo } from 'react'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import { useSurroundings } from '#client/core/tasks/useSurroundings.ts'
import type { TaskPlace } from '#client/tasks/TaskTable.tsx'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type CustomField, inheritedListIds, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import { statusDisplayLabel, statusKey } from '#common/tasks/statusVocabulary.ts'
import { oncePerStatus, statusProgressRank } from '#common/tasks/statusWorkflow.ts'
import { createStatusesResolver } from '#common/tasks/taskStatusState.ts'

type PlacedTask = Pick<RecordOf<'Task'>, 'list_id' | 'space_id' | 'personal_list'> & Partial<RecordOf<'Task'>>

/**
 * For a `TaskTable` with tasks from all over a workspace: what each of them goes by where it lies, and the statuses of all
 * places in one row, each once.
 */
export function useTaskPlaces(workspaceId?: string) {
  const { spaces, folders, lists, isLoading } = usePlaces(workspaceId)
  const workflows = useStatusWorkflows(workspaceId)
  const around = useSurroundings(workspaceId)
  const places = useMemo(() => {
    const statusesOf = createStatusesResolver(workflows)
    const listById = new Map(lists.map(list => [list.id, list]))
    const placeById = new Map(
      [...spaces, ...folders, ...around.spaces, ...around.folders].map(place => [place.id, place]),
    )
    const placeOf = (task: PlacedTask): TaskPlace => {
      const list = listById.get(task.list_id ?? '')
      const hasField = (field: CustomField) =>
        resolveVisibleCustomFields([field], {
          workspaceId: task.workspace_id ?? null,
          spaceId: task.space_id,
          listId: task.list_id,
          inheritedListIds: inheritedListIds(placeById.get(task.space_id ?? ''), placeById.get(list?.folder_id ?? '')),
          personalOwnerEmail: task.personal_list_owner_email,
          taskId: task.id,
          ancestorTaskIds: task.parent_task_id ? [task.parent_task_id] : [],
        }).length > 0
      const level = list || task.personal_list || isLoading ? undefined : null
      return { statuses: statusesOf(task), list, level, hasField }
    }
    const ofLists = [
      ...lists.map(({ id, space_id }) => statusesOf({ list_id: id, space_id })),
      statusesOf({ personal_list: true }),
    ]
    const statuses = oncePerStatus(ofLists.flat(), ({ value }) => statusKey(value), statusDisplayLabel).toSorted(
      (one, other) => statusProgressRank(one) - statusProgressRank(other),
    )
    return { statuses, placeOf }
  }, [spaces, folders, lists, workflows, around, isLoading])
  return { ...places, isLoading: isLoading || workflows.isLoading }
}
