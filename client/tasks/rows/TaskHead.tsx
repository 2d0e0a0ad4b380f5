import { useText } from '#client/tasks/copy.ts'
import type { ListPreferences } from '#client/tasks/list/useListPreferences.ts'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { type TaskSortField, toggleTaskSort } from '#common/tasks/taskListSorting.ts'

interface TaskHeadProps {
  preferences: ListPreferences
  onChange: (patch: Partial<ListPreferences>) => void
}

/** The names of the columns. Pressing one sorts by it. */
export function TaskHead({ preferences, onChange }: TaskHeadProps) {
  const t = useText()
  const { sortField, sortDirection } = preferences
  const columns: [TaskSortField, string, string][] = [
    ['name', 'name', t('Name')],
    ['updated', 'updated', t('Updated')],
    ['assignee', 'people', t('Assignee')],
    ['due', 'due', t('Due date')],
    ['priority', 'priority', t('Priority')],
    ['status', 'status', t('Status')],
    ['comments', 'comment', t('Comment')],
    ['files', 'files', t('Files')],
  ]
  const Arrow = sortDirection === 'asc' ? RiridaArrowUp : RiridaArrowDown
  const direction = sortDirection === 'asc' ? t('Ascending') : t('Descending')
  return (
    <fieldset aria-label={t('Sort')} className="task-head">
      {columns.map(([field, column, label]) => {
        const isActive = field === sortField
        return (
          <button
            key={field}
            type="button"
            aria-pressed={isActive}
            aria-label={isActive ? `${label}, ${direction}` : label}
            className={`task-${column}`}
            onClick={() => {
              const next = toggleTaskSort(sortField, sortDirection, field)
              onChange({ sortField: next.field, sortDirection: next.direction })
            }}
          >
            {label}
            {isActive && <Arrow size={12} />}
          </button>
        )
      })}
    </fieldset>
  )
}
