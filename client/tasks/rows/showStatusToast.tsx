import { textIn } from '#client/tasks/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'

export interface NewStatus {
  label: string
  isComplete: boolean
  undo: () => unknown
}

/** Says which status a task has got, which of its subtasks went out of sight with it, and takes that back. */
export function showStatusToast(task: RecordOf<'Task'>, { label, isComplete, undo }: NewStatus) {
  const t = textIn()
  const { title, subtask_count = 0, completed_subtask_count = 0 } = task
  const open = isComplete ? subtask_count - completed_subtask_count : 0
  return toast({
    title: t('Status changed to {0}', label),
    description: open > 0 ? `${title} · ${t('Subtasks still open: {0}', open)}` : title,
    action: <ToastAction onClick={() => void undo()}>{t('Undo')}</ToastAction>,
  })
}
