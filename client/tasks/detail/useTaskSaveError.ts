import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { showConflictToast } from '#client/tasks/conflicts/showConflictToast.tsx'
import { useText } from '#client/tasks/detail/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'

export type SaveFailure =
  | 'Change not saved'
  | 'Task update failed'
  | 'Could not update task'
  | 'Could not update task tags'

/** Says why a change of a task was not saved. */
export function useTaskSaveError(failed: SaveFailure = 'Change not saved') {
  const t = useText()
  return (error: unknown, title = failed) => {
    const { code, cause } = error as { code?: string; cause?: unknown }
    if (code === 'TASK_EDIT_CONFLICT') return showConflictToast(error as object)
    // What the server has said is more use than that it has refused.
    const reason = code === 'TASK_EDIT_REVIEW_REQUIRED' && cause ? cause : error
    toast({ variant: 'destructive', title: t(title), description: localizeUiError(reason) })
  }
}
