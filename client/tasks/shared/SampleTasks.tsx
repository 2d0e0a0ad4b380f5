import '#client/tasks/views/previews/previews.css'
import { type ReactNode, Suspense } from 'react'
import { countStatuses } from '#client/tasks/list/useListStatuses.ts'
import { columnOf } from '#client/tasks/list/useTaskViewFields.ts'
import { TaskTable } from '#client/tasks/shared/TaskTable.tsx'
import { sampleView } from '#client/tasks/views/previews/sampleView.ts'
import { viewTypeOf } from '#client/tasks/views/saved/viewTypes.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { normalizeViewPreferences, TASK_VIEW_FIELDS, type TaskViewPreferences } from '#common/tasks/viewPreferences.ts'
import { type ViewType, viewPreferencesFromSavedView } from '#common/tasks/views/savedViews.ts'

interface SampleTasksProps {
  type: ViewType
  /** They need not exist: see `sampleTasks`. */
  tasks: readonly RecordOf<'Task'>[]
  statuses: readonly StatusRecord[]
  customFields?: readonly CustomField[]
  preferences?: Partial<TaskViewPreferences>
  /** Stands there instead of what a view of this type shows. */
  children?: ReactNode
}

const nothing = () => {}

/** Tasks as a view of this type shows them. It is a picture, and belongs into a `NativePreviewFrame`. */
export function SampleTasks({ type, tasks, statuses, customFields = [], children, ...props }: SampleTasksProps) {
  const { Layout } = viewTypeOf({ type })
  const view = sampleView(type)
  const preferences = normalizeViewPreferences({ ...viewPreferencesFromSavedView(view), ...props.preferences })
  const counts: Record<string, number> = {}
  for (const { status } of tasks) counts[status ?? ''] = (counts[status ?? ''] ?? 0) + 1
  return (
    <TaskTable
      className="task-sample"
      statuses={statuses}
      fields={preferences.visibleFields}
      customFields={customFields}
      wrapsText={preferences.wrapText}
      showsSubtasks={false}
      sortField={preferences.sortField}
      sortDirection={preferences.sortDirection}
    >
      <Suspense>
        {children ?? (
          <Layout
            view={view}
            tasks={tasks}
            search={{}}
            columns={countStatuses(statuses, counts)}
            catalogue={[...TASK_VIEW_FIELDS, ...customFields.map(columnOf)]}
            preferences={preferences}
            onChange={nothing}
          />
        )}
      </Suspense>
    </TaskTable>
  )
}
