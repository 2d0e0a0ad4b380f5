import '#client/tasks/views/previews/previews.css'
import { type ReactNode, Suspense } from 'react'
import { columnOf } from '#client/tasks/list/useTaskViewFields.ts'
import { countByStatus } from '#client/tasks/shared/countByStatus.ts'
import { TaskTable } from '#client/tasks/TaskTable.tsx'
import ListBoard from '#client/tasks/views/board/ListBoard.tsx'
import { sampleView } from '#client/tasks/views/previews/sampleView.ts'
import { viewTypeOf } from '#client/tasks/views/saved/viewTypes.ts'
import { sampleRecord } from '#client/ui/preview/sampleRecord.ts'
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
  /** They stand in one list, whose board does not say which tasks these are. */
  isList?: boolean
  /** Stands there instead of what a view of this type shows. */
  children?: ReactNode
}

const nothing = () => {}
const sampleList = { ...sampleRecord('preview-list'), name: '', space_id: '' }

/** Tasks as a view of this type shows them. It is a picture, and belongs into a `NativePreviewFrame`. */
export function SampleTasks({
  type,
  tasks,
  statuses,
  customFields = [],
  isList,
  children,
  ...props
}: SampleTasksProps) {
  const { Layout } = viewTypeOf({ type })
  const view = sampleView(type)
  const preferences = normalizeViewPreferences({ ...viewPreferencesFromSavedView(view), ...props.preferences })
  const columns = countByStatus(statuses, tasks)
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
        {isList && type === 'BOARD' ? (
          <ListBoard
            list={sampleList}
            newest={tasks}
            search={{}}
            columns={columns}
            canAddTasks={false}
            preferences={preferences}
            onChange={nothing}
          />
        ) : (
          (children ?? (
            <Layout
              view={view}
              tasks={tasks}
              search={{}}
              columns={columns}
              catalogue={[...TASK_VIEW_FIELDS, ...customFields.map(field => columnOf(field))]}
              preferences={preferences}
              onChange={nothing}
            />
          ))
        )}
      </Suspense>
    </TaskTable>
  )
}
