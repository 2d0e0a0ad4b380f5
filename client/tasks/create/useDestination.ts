import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import { useTaskStatuses } from '#client/tasks/detail/useTaskStatuses.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomFieldContext } from '#common/fields/customFields.ts'
import type { TaskPriority } from '#common/tasks/priorities.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'

/** The list of a new task, and what it can choose from there. */
export interface TaskDestination {
  /** Missing for a personal task, and while it loads. */
  list?: RecordOf<'List'>
  space?: RecordOf<'Space'>
  /** The list of an older draft may be gone by now. */
  isGone: boolean
  /** The chosen one, as long as the list has it. Else it is the first. */
  status: StatusRecord
  statuses: readonly StatusRecord[]
  priorities: readonly TaskPriority[]
  fieldPlace: CustomFieldContext
}

export function useDestination(task: NewTask, email: string): TaskDestination {
  const { workspace_id, list_id, personal_list } = task
  const { spaces, lists, isLoading, error } = usePlaces(workspace_id)
  const list = lists.find(({ id }) => id === list_id)
  const space = spaces.find(({ id }) => id === list?.space_id)
  const statuses = useTaskStatuses({ workspace_id, list_id, space_id: list?.space_id, personal_list })
  return {
    list,
    space,
    isGone: !!list_id && !list && !isLoading && !error,
    statuses,
    status: findStatusOption(statuses, task) ?? statuses[0]!,
    priorities: useTaskPriorities({
      workspace_id: list?.workspace_id,
      list_id,
      space_id: list?.space_id,
      personal_list,
    }),
    fieldPlace: personal_list
      ? { workspaceId: workspace_id, personalOwnerEmail: email }
      : { workspaceId: workspace_id, spaceId: list?.space_id, listId: list_id },
  }
}
