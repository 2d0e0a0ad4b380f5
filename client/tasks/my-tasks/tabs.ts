import type { SavedFilter } from '#client/tasks/my-tasks/useSavedFilter.ts'
import type { TaskPlace, TaskTableProps } from '#client/tasks/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { assignedTo } from '#common/interactions/work/assignedTo.ts'
import type { TaskViewField, TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

export const TABS = ['assigned', 'today-overdue', 'personal', 'workspace', 'shared'] as const
export type MyTasksTab = (typeof TABS)[number]

/** Which tab an address opens. The day comes first. */
export const readTab = (named: string | null): MyTasksTab => TABS.find(tab => tab === named) ?? 'today-overdue'

/** Whose tasks stand in a tab. The day puts its own together: see `useDueTasks`. */
export function searchOf(
  tab: Exclude<MyTasksTab, 'today-overdue'>,
  /** See `useAssignedMarks` and `useSharedMarks`. */
  marks: { assigned: readonly string[]; shared: readonly string[] },
  { showPersonalTasks }: Pick<TaskViewPreferences, 'showPersonalTasks'>,
  /** What else the tasks have to be. */
  conditions: NonNullable<SearchOf<'Task'>['where']> = [],
): Pick<SearchOf<'Task'>, 'query' | 'where'> {
  const assigned = assignedTo(marks.assigned)
  const queries = {
    // A subtask can be given to somebody who has nothing to do with the task around it.
    assigned: assigned.query,
    shared: {},
    personal: { personal_list: true, parent_task_id: null },
    workspace: { parent_task_id: null },
  }
  const isWithout = !showPersonalTasks && tab !== 'personal'
  return {
    query: { is_archived: false, ...queries[tab] },
    where: [
      ...(tab === 'assigned' ? assigned.where : []),
      ...(tab === 'shared'
        ? [{ field: ['shared_with_emails' as const, 'id' as const], texts: [...marks.shared] }]
        : []),
      ...(isWithout ? [{ field: 'personal_list' as const, texts: ['true'], isNot: true }] : []),
      ...conditions,
    ],
  }
}

/** What a tab goes by. */
export interface MyTasksView {
  /** The person's own. */
  email: string
  preferences: TaskViewPreferences
  /** Where these are kept. */
  scope: string
  onChange: (patch: Partial<TaskViewPreferences>) => void
  /** What the columns are called. */
  catalogue: readonly TaskViewField[]
  /** For the `TaskTable` in which the tasks stand. */
  table: TaskTableProps & { placeOf: (task: RecordOf<'Task'>) => TaskPlace }
  /** Leaves only these tasks. */
  filter?: SavedFilter
  /** Begins a new task, with a status if one is given. Missing for whoever may not add any. */
  onAdd?: (status?: string) => void
}
