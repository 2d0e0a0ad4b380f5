import { textIn } from '#client/tasks/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Says which status a task has got, and takes that back. */
export function showStatusToast({ title }: RecordOf<'Task'>, label: string, undo: () => unknown) {
  const t = textIn()
  return toast({
    title: t('Status changed to {0}', label),
    description: title,
    action: <ToastAction onClick={() => void undo()}>{t('Undo')}</ToastAction>,
  })
}
