import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { RowTitle } from '#client/tasks/rows/RowTitle.tsx'
import { useMenuPress } from '#client/tasks/rows/useMenuPress.ts'
import { useTaskRow } from '#client/tasks/rows/useTaskRow.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface TaskEntryProps {
  task: RecordOf<'Task'>
  /** Stands before the title, instead of the ring of its status. */
  mark?: ReactNode
  /** Stands below the title. */
  children?: ReactNode
}

/** A task that is only looked at here: it opens, and has its menu. */
export function TaskEntry({ task, mark, children }: TaskEntryProps) {
  const row = useTaskRow(task)
  const press = useMenuPress(row.openMenu)
  if (row.isRenaming)
    return (
      <div className="simple-task">
        <RowTitle title={task.title} onEnd={row.endRenaming} />
      </div>
    )
  return (
    <Link
      to={taskAddress(task.id)}
      data-task-id={task.id}
      data-task-kind="task"
      className="simple-task"
      onPointerEnter={preloadTaskDetail}
      onFocus={preloadTaskDetail}
      {...press}
    >
      {mark ?? <StatusProgressCircle status={row.status} size={16} aria-label={row.statusLabel} />}
      <span dir="auto" className="simple-task-title ltr:text-left rtl:text-right">
        {task.title}
      </span>
      {children && <span className="simple-task-detail">{children}</span>}
    </Link>
  )
}
