import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { useSortNames } from '#client/tasks/list/useSortNames.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { RowHead } from '#client/ui/table/RowHead.tsx'
import { normalizeSortField, TASK_SORT_FIELDS, toggleTaskSort } from '#common/tasks/taskListSorting.ts'
import { type TaskViewField, taskViewFieldLabel, type TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

interface TaskHeadProps {
  /** What the columns are called. */
  catalogue: readonly TaskViewField[]
  onChange: (patch: Partial<TaskViewPreferences>) => void
}

/** The names of the columns. Pressing one sorts by it. */
export function TaskHead({ catalogue, onChange }: TaskHeadProps) {
  const t = useText()
  const { language } = useLanguage()
  const sortNames = useSortNames()
  const { columns, hiddenColumns, sortField, sortDirection } = useTaskTable()
  const nameOf = (column: string) => {
    if (column === 'comments') return t('Comment')
    if (column === 'sprint') return t('Sprint')
    const field = catalogue.find(({ id }) => id === column)
    return sortNames.get(column) ?? (field && taskViewFieldLabel(field, language))
  }
  return (
    <RowHead
      columns={columns}
      hidden={hiddenColumns}
      nameOf={nameOf}
      canSort={column => TASK_SORT_FIELDS.some(field => field === column)}
      sort={{ field: sortField, direction: sortDirection }}
      onSort={column => {
        const next = toggleTaskSort(sortField, sortDirection, normalizeSortField(column))
        onChange({ sortField: next.field, sortDirection: next.direction })
      }}
    />
  )
}
