import { type ReactNode, useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useSteady } from '#client/core/data/useSteady.ts'
import { TaskStatusContext } from '#client/inbox/shared/TaskStatusContext.ts'
import { usePersonalWorkflow } from '#client/tasks/shared/usePersonalWorkflow.ts'
import { useTasksById } from '#client/tasks/shared/useTasksById.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

/** As all who show the places of a workspace read them. */
const everySpace = { limit: 5000 }

interface TaskStatusesProps {
  workspaceId: string
  /** No more than one reading answers. */
  rows: readonly InboxRow[]
  children: ReactNode
}

/** Tells these rows, which are of one workspace, how far their tasks are now. */
export function TaskStatuses({ workspaceId, rows, children }: TaskStatusesProps) {
  const ids = workspaceId ? rows.flatMap(({ item }) => item.task_id ?? []) : []
  const { records: tasks, isLoading } = useSteady(useTasksById(ids, workspaceId))
  const { records: spaces } = useRecords('Space', ids.length ? everySpace : null, { workspaceId })
  const { workflow } = usePersonalWorkflow({ workspaceId, isWanted: tasks.some(task => task.personal_list) })
  const personalStatuses = workflow?.statuses
  const known = useMemo(() => {
    const statusOf = createTaskStatusResolver({ spaces, personalStatuses })
    return { statuses: new Map(tasks.map(task => [task.id, statusOf(task)])), isLoading }
  }, [tasks, spaces, personalStatuses, isLoading])
  return <TaskStatusContext value={known}>{children}</TaskStatusContext>
}
