import type { ReactElement } from 'react'
import { recordStore } from '#client/core/data/records.ts'
import { moveTask } from '#client/core/tasks/taskWrites.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import { changeTask } from '#client/tasks/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>

interface Destination {
  workspaceId: string
  listId: string
  /** The task below which it goes. */
  parentId?: string | null
}

/**
 * Moves a task. What it answers stands in the notice of that, and takes the task back. A personal one that went into a list
 * can not go back.
 */
export async function moveTaskTo(
  taskId: string,
  { workspaceId, listId, parentId }: Destination,
): Promise<ReactElement | undefined> {
  const before = recordStore.find('Task', taskId) as Task | undefined
  const { task: moved } = await moveTask(workspaceId, taskId, listId, before && { ...before }, parentId)
  return before?.list_id ? <MoveBack before={before} moved={moved} /> : undefined
}

function MoveBack({ before, moved }: { before: Task; moved: Task }) {
  const t = useText()
  // In the other list it may have got another status and priority.
  const { list_id, parent_task_id = null, status, priority } = before
  const moveBack = () => changeTask(moved, { list_id, parent_task_id, status, priority })
  return (
    <ToastAction onClick={() => void attempt(moveBack, { failed: t('This could not be undone.') })}>
      {t('Undo')}
    </ToastAction>
  )
}
