import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { useSortNames } from '#client/tasks/list/useSortNames.ts'
import { useTaskTable } from '#client/tasks/shared/TaskTable.tsx'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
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
  const { columns, sortField, sortDirection } = useTaskTable()
  const Arrow = sortDirection === 'asc' ? RiridaArrowUp : RiridaArrowDown
  const direction = sortDirection === 'asc' ? t('Ascending') : t('Descending')
  return (
    <fieldset aria-label={t('Sort')} className="task-head">
      {columns.map(column => {
        const isActive = column === sortField
        const field = catalogue.find(({ id }) => id === column)
        const name = sortNames.get(column) ?? (field && taskViewFieldLabel(field, language))
        const label = column === 'comments' ? t('Comment') : column === 'sprint' ? t('Sprint') : name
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
    </fieldset>
  )
}
