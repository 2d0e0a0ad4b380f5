import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { addTask } from '#client/tasks/data.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { AddTaskRow } from '#client/tasks/rows/AddTaskRow.tsx'
import { TaskRows } from '#client/tasks/rows/TaskRows.tsx'
import { type TaskOrder, useTaskTable } from '#client/tasks/rows/TaskTable.tsx'
import { useSortedTasks } from '#client/tasks/rows/useSortedTasks.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/** The order in which the server reads a list, if it knows the one that is wanted. Else the whole list is put in order here. */
function orderOfPages({ sortField, sortDirection }: TaskOrder) {
  const stored = { created: 'created_date', updated: 'updated_date', name: 'title', due: 'due_date' } as const
  const field = stored[sortField as keyof typeof stored]
  const isDescending = sortDirection === 'desc'
  // Backwards the server begins with tasks that are due at no time.
  if (!field || (sortField === 'due' && isDescending)) return { isWhole: true, sort: '-created_date' } as const
  return { isWhole: false, sort: isDescending ? (`-${field}` as const) : field }
}

/** The tasks of a list that came with its first page, for the sections of which they are a part. */
interface ListedTasks {
  listId: string
  /** The newest of the list. */
  newest: readonly RecordOf<'Task'>[]
}

interface SectionTasksProps extends ListedTasks {
  /** Only tasks with one of these statuses. */
  values?: readonly string[]
  /** How many there are. */
  count: number
}

const FIRST_PAGE = 100

/** The tasks of a section. Those that have not come with the list are read page after page. */
export function SectionTasks({ listId, newest, values, count }: SectionTasksProps) {
  const t = useText()
  const { language } = useLanguage()
  const { isWhole, sort } = orderOfPages(useTaskTable())
  const here = values ? newest.filter(({ status }) => values.includes(status ?? '')) : newest
  const isHere = here.length >= count
  const paged = useRecords(
    'Task',
    isHere
      ? null
      : {
          query: { list_id: listId, parent_task_id: null, is_archived: false, ...(values && { status: [...values] }) },
          sort,
          projection: 'task_list',
          limit: isWhole ? 500 : FIRST_PAGE,
        },
    { isWhole },
  )
  const { isLoading, error, hasMore, loadMore, reload } = paged
  const isBeginning = isLoading && !isWhole && sort === '-created_date'
  const records = isHere || isBeginning ? here : paged.records
  const tasks = useSortedTasks(records, !isHere && !isWhole)

  if (!records.length && isLoading)
    return (
      // What follows stays where it is.
      <div data-page-pending style={{ height: `calc(${Math.min(count, FIRST_PAGE)} * var(--task-row-h))` }}>
        <div className="task-row">
          <Skeleton className="w-1/2" />
        </div>
      </div>
    )
  return (
    <>
      <TaskRows tasks={tasks} onNearEnd={hasMore && !isWhole ? loadMore : undefined} />
      {error && !records.length && (
        <p role="alert" className="task-group-problem">
          {localizeUiError(error, language)}
          <Button variant="link" size="sm" onClick={reload}>
            {t('Try again')}
          </Button>
        </p>
      )}
    </>
  )
}

interface NewTasksProps {
  listId: string
  /** What they begin with. */
  status?: string
  onClose: () => void
}

/** The line in which new tasks of a list are written. */
export function NewTasks({ listId, status, onClose }: NewTasksProps) {
  const t = useText()
  return (
    <AddTaskRow
      label={t('New task')}
      placeholder={t('What needs to be done?')}
      add={title => addTask({ title, list_id: listId, status })}
      onClose={onClose}
    />
  )
}

interface TaskSectionProps extends ListedTasks {
  counted: CountedStatus
  isFolded: boolean
  onFold: () => void
  isAdding: boolean
  /** Opens or closes the line in which new tasks are written. Missing for whoever may not add any. */
  onAdd?: (isAdding: boolean) => void
}

/** All tasks of one status. */
export function TaskSection({ listId, newest, counted, isFolded, onFold, isAdding, onAdd }: TaskSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  const { status, values, count } = counted
  const label = localizedStatusLabel(status, language)
  return (
    <section className="task-group" aria-label={label}>
      <h2 className="task-group-head">
        <button type="button" aria-expanded={!isFolded} onClick={onFold}>
          <ChevronDownGlyph className="task-group-fold" />
          <StatusPill status={status} />
          <span className="task-group-count">{count.toLocaleString(language)}</span>
        </button>
        {onAdd && (
          <span className="task-group-tools">
            <RiridaIconButton data-adds-task label={t('Add Task')} onClick={() => onAdd(true)}>
              <RiridaPlus size={16} />
            </RiridaIconButton>
          </span>
        )}
      </h2>
      {isAdding && <NewTasks listId={listId} status={values[0]} onClose={() => onAdd?.(false)} />}
      {!isFolded && count > 0 && <SectionTasks {...{ listId, newest, values, count }} />}
    </section>
  )
}
