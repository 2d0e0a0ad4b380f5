import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { useSortNames } from '#client/tasks/list/useSortNames.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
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
  const Arrow = sortDirection === 'asc' ? RiridaArrowUp : RiridaArrowDown
  const direction = sortDirection === 'asc' ? t('Ascending') : t('Descending')
  const nameOf = (column: string) => {
    if (column === 'comments') return t('Comment')
    if (column === 'sprint') return t('Sprint')
    const field = catalogue.find(({ id }) => id === column)
    return sortNames.get(column) ?? (field && taskViewFieldLabel(field, language))
  }
  return (
    <fieldset aria-label={t('Sort')} className="task-head">
      {columns.map(column => {
        const isActive = column === sortField
        const label = nameOf(column)
        if (!TASK_SORT_FIELDS.some(field => field === column))
          return (
            <span key={column}>
              <bdi>{label}</bdi>
            </span>
          )
        return (
          <button
            key={column}
            type="button"
            aria-pressed={isActive}
            aria-label={isActive ? `${label}, ${direction}` : label}
            data-tooltip={isActive ? `${label}: ${direction}` : t('Sort by {0}', label ?? '')}
            onClick={() => {
              const next = toggleTaskSort(sortField, sortDirection, normalizeSortField(column))
              onChange({ sortField: next.field, sortDirection: next.direction })
            }}
          >
            <span>{label}</span>
            {isActive && <Arrow size={12} />}
          </button>
        )
      })}
      {hiddenColumns.length > 0 && (
        <MoreCount
          count={hiddenColumns.length}
          className="task-head-rest"
          data-tooltip={t('No room here for {0}', hiddenColumns.map(nameOf).join(', '))}
        />
      )}
    </fieldset>
  )
}
