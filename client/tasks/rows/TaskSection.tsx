import { type ReactNode, useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import type { ListPreferences } from '#client/tasks/list/useListPreferences.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { AddTaskRow } from '#client/tasks/rows/AddTaskRow.tsx'
import { TaskRows } from '#client/tasks/rows/TaskRows.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { sortTasks } from '#common/tasks/taskListSorting.ts'

/** By which stored field the server sorts. What it can not sort by is put in order among the tasks that are loaded. */
const sortedByServer = {
  name: 'title',
  created: 'created_date',
  updated: 'updated_date',
  due: 'due_date',
} as const

interface SectionTasksProps {
  listId: string
  /** Only tasks with one of these statuses. */
  values?: readonly string[]
  statuses: readonly StatusRecord[]
  preferences: ListPreferences
  today: string
}

/** The tasks of a section, page after page. */
export function SectionTasks({ listId, values, statuses, preferences, today }: SectionTasksProps) {
  const t = useText()
  const { language } = useLanguage()
  const { sortField, sortDirection } = preferences
  const stored = sortedByServer[sortField as keyof typeof sortedByServer] ?? 'created_date'
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('Task', {
    query: { list_id: listId, parent_task_id: null, is_archived: false, ...(values && { status: [...values] }) },
    sort: sortDirection === 'desc' ? `-${stored}` : stored,
    projection: 'task_list',
    limit: 100,
  })
  const tasks = useMemo(() => {
    const statusOrder = new Map(statuses.map(({ value }, at) => [value ?? '', at]))
    return sortTasks(records, { field: sortField, direction: sortDirection, statusOrder, locale: language })
  }, [records, statuses, sortField, sortDirection, language])

  if (!records.length && isLoading)
    return (
      <div data-page-pending className="task-row">
        <Skeleton className="w-1/2" />
      </div>
    )
  return (
    <>
      <TaskRows tasks={tasks} statuses={statuses} today={today} onNearEnd={hasMore ? loadMore : undefined} />
      {error && !records.length && (
        <p role="alert" className="task-section-problem">
          {localizeUiError(error, language)}
          <Button variant="link" size="sm" onClick={reload}>
            {t('Try again')}
          </Button>
        </p>
      )}
    </>
  )
}

interface TaskSectionProps extends Omit<SectionTasksProps, 'values'> {
  counted: CountedStatus
  isFolded: boolean
  onFold: () => void
  isAdding: boolean
  /** Opens or closes the line in which new tasks are written. Missing for whoever may not add any. */
  onAdd?: (isAdding: boolean) => void
}

/** All tasks of one status. */
export function TaskSection({ counted, isFolded, onFold, isAdding, onAdd, ...tasks }: TaskSectionProps): ReactNode {
  const t = useText()
  const { language } = useLanguage()
  const { status, values, count } = counted
  const label = localizedStatusLabel(status, language)
  return (
    <section className="task-section" aria-label={label}>
      <h2 className="task-section-head">
        <button type="button" aria-expanded={!isFolded} onClick={onFold}>
          <ChevronDownGlyph className="task-section-fold" />
          <StatusPill status={status} />
          <span className="task-section-count">{count.toLocaleString(language)}</span>
        </button>
        {onAdd && (
          <span className="task-section-tools">
            <RiridaIconButton data-adds-task label={t('Add Task')} onClick={() => onAdd(true)}>
              <RiridaPlus size={16} />
            </RiridaIconButton>
          </span>
        )}
      </h2>
      {isAdding && <AddTaskRow listId={tasks.listId} status={values[0]} onClose={() => onAdd?.(false)} />}
      {!isFolded && count > 0 && <SectionTasks {...tasks} values={values} />}
    </section>
  )
}
