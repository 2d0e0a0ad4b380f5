import { draftKey } from '#client/core/device/drafts.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { addTask } from '#client/tasks/data.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { AddTaskRow } from '#client/tasks/rows/AddTaskRow.tsx'
import { UnreadTasks } from '#client/tasks/rows/UnreadTasks.tsx'
import { tellOfNewTask } from '#client/tasks/rows/unseenTasks.ts'
import {
  FIRST_PAGE,
  type ListedTasks,
  type SectionOfTasks,
  useSectionTasks,
} from '#client/tasks/rows/useSectionTasks.ts'
import { TaskGroup } from '#client/tasks/TaskGroup.tsx'
import { TaskRows } from '#client/tasks/TaskRows.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/** The rows of a section. */
export function SectionTasks(section: SectionOfTasks) {
  const t = useText()
  const { tasks, isLoading, error, reload, loadMore } = useSectionTasks(section)

  if (!tasks.length && isLoading)
    return (
      // What follows stays where it is.
      <div data-page-pending style={{ height: `calc(${Math.min(section.count, FIRST_PAGE)} * var(--table-row-h))` }}>
        <div className="row-table-row">
          <Skeleton className="w-1/2" />
        </div>
      </div>
    )
  return (
    <>
      <TaskRows tasks={tasks} onNearEnd={loadMore} />
      {loadMore && tasks.length < section.count && (
        <p className="hidden print:block">
          {t('Missing on paper: {0}. Scroll to the end of the list before you print it.', section.count - tasks.length)}
        </p>
      )}
      {error && !tasks.length && <UnreadTasks error={error} reload={reload} />}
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
      draft={draftKey('list-task', listId)}
      place={{ workspaceId: getActiveWorkspaceId(), listId }}
      add={async (title, fields) => tellOfNewTask(await addTask({ ...fields, title, list_id: listId, status }))}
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
export function TaskSection({ counted, isFolded, onFold, isAdding, onAdd, ...tasks }: TaskSectionProps) {
  const { language } = useLanguage()
  const { status, values, count } = counted
  const label = localizedStatusLabel(status, language)
  return (
    <TaskGroup
      label={label}
      title={<StatusPill status={status} />}
      count={count.toLocaleString(language)}
      isFolded={isFolded}
      onFold={onFold}
      onAdd={onAdd && (() => onAdd(true))}
    >
      {isAdding && <NewTasks listId={tasks.listId} status={values[0]} onClose={() => onAdd?.(false)} />}
      {!isFolded && count > 0 && <SectionTasks {...tasks} {...{ values, count }} />}
    </TaskGroup>
  )
}
