import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import type { ListPreferences } from '#client/tasks/list/useListPreferences.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { RiridaRows } from '#client/ui/icons/RiridaRows.ts'
import { RiridaSort } from '#client/ui/icons/RiridaSort.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import {
  normalizeSortDirection,
  type SortDirection,
  type TaskSortField,
  toggleStatusFilter,
  toggleTaskSort,
} from '#common/tasks/taskListSorting.ts'

interface ListCommandsProps {
  counted: readonly CountedStatus[]
  preferences: ListPreferences
  onChange: (patch: Partial<ListPreferences>) => void
}

/** What of a list shows, and in which order. */
export function ListCommands({ counted, preferences, onChange }: ListCommandsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { groupBy, sortField, sortDirection, statusFilters } = preferences
  const all = counted.reduce((sum, { count }) => sum + count, 0)
  const sorts: [TaskSortField, string][] = [
    ['created', t('Created')],
    ['name', t('Name')],
    ['updated', t('Updated')],
    ['assignee', t('Assignee')],
    ['due', t('Due date')],
    ['priority', t('Priority')],
    ['status', t('Status')],
    ['comments', t('Comments')],
    ['files', t('Files')],
  ]
  const groups = { status: t('Status'), none: t('None') }
  const directions: [SortDirection, string][] = [
    ['asc', t('Ascending')],
    ['desc', t('Descending')],
  ]
  return (
    <div className="task-commands">
      <fieldset aria-label={t('Status filter')} className="task-commands-filters">
        <Chip count={all} aria-pressed={!statusFilters.length} onClick={() => onChange({ statusFilters: [] })}>
          {t('All')}
        </Chip>
        {counted
          .filter(({ count }) => count > 0)
          .map(({ status, count }) => (
            <Chip
              key={status.value}
              count={count}
              aria-pressed={statusFilters.includes(statusKey(status.value))}
              onClick={() => onChange({ statusFilters: toggleStatusFilter(statusFilters, status.value ?? '') })}
            >
              <StatusProgressCircle status={status} size={13} aria-hidden />
              <bdi>{localizedStatusLabel(status, language)}</bdi>
            </Chip>
          ))}
      </fieldset>
      <div className="task-commands-view">
        <DropdownMenu>
          <DropdownMenuTrigger>
            <Chip aria-label={`${t('Group')}: ${groups[groupBy]}`}>
              <RiridaRows size={14} />
              <span>
                {t('Group')}: <b>{groups[groupBy]}</b>
              </span>
            </Chip>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuRadioGroup
              value={groupBy}
              onValueChange={chosen => onChange({ groupBy: chosen === 'none' ? 'none' : 'status' })}
            >
              <DropdownMenuRadioItem value="status">{groups.status}</DropdownMenuRadioItem>
              <DropdownMenuRadioItem value="none">{groups.none}</DropdownMenuRadioItem>
            </DropdownMenuRadioGroup>
          </DropdownMenuContent>
        </DropdownMenu>
        <DropdownMenu>
          <DropdownMenuTrigger>
            <Chip aria-label={`${t('Sort')}: ${new Map(sorts).get(sortField) ?? t('Created')}`}>
              <RiridaSort size={14} />
              <span>
                {t('Sort')}: <b>{new Map(sorts).get(sortField) ?? t('Created')}</b>
              </span>
            </Chip>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuRadioGroup
              value={sortField}
              onValueChange={chosen => {
                const next = toggleTaskSort(sortField, sortDirection, chosen)
                onChange({ sortField: next.field, sortDirection: next.direction })
              }}
            >
              {sorts.map(([field, label]) => (
                <DropdownMenuRadioItem key={field} value={field}>
                  {label}
                </DropdownMenuRadioItem>
              ))}
            </DropdownMenuRadioGroup>
            <DropdownMenuSeparator />
            <DropdownMenuRadioGroup
              value={sortDirection}
              onValueChange={chosen => onChange({ sortDirection: normalizeSortDirection(chosen) })}
            >
              {directions.map(([direction, label]) => (
                <DropdownMenuRadioItem key={direction} value={direction}>
                  {label}
                </DropdownMenuRadioItem>
              ))}
            </DropdownMenuRadioGroup>
          </DropdownMenuContent>
        </DropdownMenu>
      </div>
    </div>
  )
}
