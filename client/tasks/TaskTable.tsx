import '#client/tasks/rows/rows.css'
import { type ComponentProps, createContext, use, useMemo } from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { openTaskMenu } from '#client/tasks/actions/taskQuestions.ts'
import { columnTracks, fitColumns, nameWidth } from '#client/tasks/rows/fitColumns.ts'
import { RowTable, useTableWidth } from '#client/ui/table/RowTable.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { Level } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { SortDirection, TaskSortField } from '#common/tasks/taskListSorting.ts'
import { DEFAULT_VISIBLE_TASK_FIELDS } from '#common/tasks/viewPreferences.ts'

interface TaskOrder {
  sortField: TaskSortField
  sortDirection: SortDirection
}

/** What a task goes by because of where it lies. */
export interface TaskPlace {
  /** Those that it can have. */
  statuses: readonly StatusRecord[]
  list?: RecordOf<'List'>
  /** Null if the person does not see the list, and the task names them. */
  level?: null
  /** Whether a custom field is meant for the task. Missing where all are that the table knows. */
  hasField?: (field: CustomField) => boolean
}

/** What all rows of a table have in common. */
interface TaskTableView extends TaskOrder {
  /** The columns that somebody has chosen. */
  fields: readonly string[]
  /** Those that have room, the name first. */
  columns: readonly string[]
  /** Those that somebody has chosen, and for which there is no room. */
  hiddenColumns: readonly string[]
  /** Where people can add one: the name under which they keep which columns show. */
  columnScope?: string
  /** In pixels, as far as it matters. */
  nameWidth: number
  /** Those that have columns, among others. */
  customFields: readonly CustomField[]
  /** A phone shows cards instead of rows. */
  isPhone: boolean
  /** Those that the tasks can have, in their order. */
  statuses: readonly StatusRecord[]
  placeOf: (task: RecordOf<'Task'>) => TaskPlace
  /** Among which the tasks are planned. */
  sprints?: readonly Pick<RecordOf<'Sprint'>, 'id' | 'name'>[]
  /** What stands beside the name of a task, such as the list in which it lies. */
  captionOf?: (task: RecordOf<'Task'>) => string
  /** How far the person gets there, if that is known. */
  level: Level | undefined
  showsSubtasks: boolean
  /** No heading says which status the tasks have. */
  namesStatuses: boolean
  /** A new subtask is as important as its task, and given to the same people. */
  subtasksAreAlike: boolean
  /** The person's own day, such as "2024-05-01". */
  today: string
}

export const TaskTableContext = createContext<TaskTableView | null>(null)

export function useTaskTable() {
  const view = use(TaskTableContext)
  if (!view) throw new Error('Rows of tasks stand in a TaskTable')
  return view
}

export interface TaskTableProps extends Partial<TaskOrder>, ComponentProps<'div'> {
  statuses: readonly StatusRecord[]
  /** The one that the table is about. */
  list?: RecordOf<'List'>
  /** Where the tasks lie in several lists. It has to stay the same function until something changes. */
  placeOf?: (task: RecordOf<'Task'>) => TaskPlace
  /** This one too. */
  captionOf?: (task: RecordOf<'Task'>) => string
  level?: Level
  /** The columns that somebody wants. */
  fields?: readonly string[]
  columnScope?: string
  customFields?: readonly CustomField[]
  /** Has to stay the same until something changes. */
  sprints?: TaskTableView['sprints']
  wrapsText?: boolean
  showsSubtasks?: boolean
  namesStatuses?: boolean
  subtasksAreAlike?: boolean
}

const none: readonly CustomField[] = []

/** So that the menu opens at once, also when the connection is lost by then. */
const preloadMenu = () => void openTaskMenu.preload().catch(() => {}) // says so when it opens

/** Holds `TaskHead` and `TaskRows`, or the sections around these. */
export function TaskTable({
  statuses,
  list,
  placeOf,
  captionOf,
  level,
  fields = DEFAULT_VISIBLE_TASK_FIELDS,
  columnScope,
  customFields = none,
  sprints,
  showsSubtasks = true,
  namesStatuses = false,
  subtasksAreAlike = false,
  sortField = 'created',
  sortDirection = 'desc',
  ...props
}: TaskTableProps) {
  const { ref, width } = useTableWidth()
  const isPhone = usePhoneLayout()
  const today = useToday()
  const chosen = fields.join(' ')
  const fitting = fitColumns(fields, width, !!captionOf).join(' ')
  const roomForNames = Math.round(nameWidth(fitting.split(' '), width, !!captionOf) / 20) * 20
  const view = useMemo(() => {
    const [fields, columns] = [chosen.split(' '), fitting.split(' ')]
    return {
      fields,
      columns,
      hiddenColumns: fields.filter(id => !DEFAULT_VISIBLE_TASK_FIELDS.includes(id) && !columns.includes(id)),
      columnScope,
      nameWidth: roomForNames,
      customFields,
      sprints,
      isPhone,
      statuses,
      placeOf: placeOf ?? (() => ({ statuses, list })),
      captionOf,
      level,
      showsSubtasks,
      namesStatuses,
      subtasksAreAlike,
      sortField,
      sortDirection,
      today,
    }
  }, [
    chosen,
    fitting,
    columnScope,
    roomForNames,
    customFields,
    sprints,
    isPhone,
    statuses,
    list,
    placeOf,
    captionOf,
    level,
    showsSubtasks,
    namesStatuses,
    subtasksAreAlike,
    sortField,
    sortDirection,
    today,
  ])
  return (
    <TaskTableContext value={view}>
      <RowTable
        ref={ref}
        tracks={columnTracks(view.columns, !!captionOf)}
        onPointerEnter={preloadMenu}
        onFocus={preloadMenu}
        {...props}
      />
    </TaskTableContext>
  )
}
