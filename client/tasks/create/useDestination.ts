import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import { useTaskStatuses } from '#client/tasks/detail/useTaskStatuses.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomFieldContext } from '#common/fields/customFields.ts'
import { allPriorities, fitPriority, prioritiesForTask, type TaskPriority } from '#common/tasks/priorities.ts'
import { findStatusOption, statusKeysOf, type StatusRecord } from '#common/tasks/statusVocabulary.ts'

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
  /** The chosen one as it is in this list. */
  priority?: string | null
  /** In the person's own list nobody else has a task. They may have been chosen for another one. */
  assignees?: string[]
  fieldPlace: CustomFieldContext
}

export function useDestination(task: NewTask, email: string): TaskDestination {
  const { workspace_id, list_id, personal_list } = task
  const { spaces, lists, isLoading, error } = usePlaces(workspace_id)
  const list = lists.find(({ id }) => id === list_id)
  const space = spaces.find(({ id }) => id === list?.space_id)
  const statuses = useTaskStatuses({ workspace_id, list_id, space_id: list?.space_id, personal_list })
  const catalog = useTaskPriorityCatalog(list?.workspace_id)
  const priorities = prioritiesForTask(catalog, { list_id, space_id: list?.space_id, personal_list })
  return {
    list,
    space,
    isGone: !!list_id && !list && !isLoading && !error,
    statuses,
    status: findStatusOption(statuses, task, statusKeysOf) ?? statuses[0]!,
    priorities,
    priority: fitPriority(task.priority, priorities, allPriorities(catalog)) ?? task.priority,
    assignees: personal_list ? task.assignee_emails?.filter(each => each === email) : task.assignee_emails,
    fieldPlace: personal_list
      ? { workspaceId: workspace_id, personalOwnerEmail: email }
      : { workspaceId: workspace_id, spaceId: list?.space_id, listId: list_id },
  }
}
