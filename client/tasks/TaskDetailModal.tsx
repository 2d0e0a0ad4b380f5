import { type ReactNode, useEffect, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import type { TaskTarget } from '#client/tasks/detail/taskDetail.ts'
import { TaskDetailFrame } from '#client/tasks/detail/TaskDetailFrame.tsx'
import { TaskNotFound } from '#client/tasks/links/TaskNotFound.tsx'
import { PlaceAccess } from '#client/ui/frame/PlaceAccess.tsx'
import { TaskOpeningDialog } from '#client/ui/loaders/TaskOpeningDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

export interface TaskDetailModalProps {
  taskId: string
  /** What the opener knows of it. What any open list shows is known without this. */
  initialTask?: RecordOf<'Task'>
  /** What led here knows its title, to show while nothing else is there. */
  preview?: { title?: string }
  /** One of its tabs: "overview", "subtasks", "action" or "activity". */
  initialTab?: string | null
  target?: TaskTarget
  onClose: () => void
  /** Shows instead if there is no such task, or not for this person. */
  whenMissing?: ReactNode
}

/** One task, over the page that has opened it. What a list knows of it shows at once, and the rest when it arrives. */
export default function TaskDetailModal({ taskId, initialTask, preview, whenMissing, ...props }: TaskDetailModalProps) {
  const { known, isLoading, error, reload } = useRecord('Task', taskId, { projection: 'task_core' })
  const task = known ?? (isLoading ? initialTask : undefined)
  const deleted = useDeletion(taskId, task?.title)
  const [hasWaited, setHasWaited] = useState(false)
  if (!task && !hasWaited) setHasWaited(true)
  if (task) {
    const reading = { isLoading, error, reload, hasWaited }
    return (
      <PlaceAccess workspaceId={task.workspace_id}>
        <TaskDetailFrame key={taskId} task={task} {...reading} {...props} />
      </PlaceAccess>
    )
  }
  if (deleted) return <TaskNotFound token={taskId} deleted={deleted} onClose={props.onClose} />
  if (!isLoading && !error && whenMissing) return whenMissing
  return <TaskOpeningDialog task={preview} error={!isLoading} onRetry={reload} onClose={props.onClose} />
}

/** The title of a task that somebody deletes while it is open. */
function useDeletion(taskId: string, title?: string) {
  const [shown, setShown] = useState(title)
  if (title && title !== shown) setShown(title)
  const [isDeleted, setIsDeleted] = useState(false)
  useEffect(() => {
    const hear = ({ detail: { entity, id, action, isClosed } }: WindowEventMap['ririda:entity-changed']) => {
      if (entity === 'Task' && id === taskId && action === 'deleted') setIsDeleted(!isClosed)
    }
    window.addEventListener('ririda:entity-changed', hear)
    return () => window.removeEventListener('ririda:entity-changed', hear)
  }, [taskId])
  return isDeleted ? shown : undefined
}
