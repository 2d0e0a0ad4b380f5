import { useAuth } from '#client/core/session/useAuth.ts'
import { submitTaskUpdate, type TaskPatch } from '#client/core/tasks/taskWrites.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import type { SaveOptions } from '#client/tasks/detail/taskDetail.ts'
import { type SaveFailure, useTaskSaveError } from '#client/tasks/detail/useTaskSaveError.ts'
import { useTaskRemovalConfirmation } from '#client/tasks/rules/useTaskRemovalConfirmation.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { normalizeEmails } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import { mayChangeTask, type TaskCapabilities } from '#common/tasks/taskCapabilities.ts'

type Task = RecordOf<'Task'>

/** The status that was chosen last for each task: an earlier choice may rightly be overtaken. */
const chosenStatuses = new Map<string, string | null | undefined>()

/** Through this goes every change that people make of a task where they see it. */
export function useTaskSaves(failed?: SaveFailure) {
  const t = useText()
  const { user } = useAuth()
  const confirmTaskFieldRemoval = useTaskRemovalConfirmation()
  const showTaskSaveError = useTaskSaveError(failed)

  return async function save(task: Task, given: TaskPatch, can: TaskCapabilities, { base }: SaveOptions = {}) {
    const patch = given.followers ? { ...given, followers: normalizeEmails(given.followers) } : given
    if (!mayChangeTask(can, task, patch, user?.email ?? '')) {
      const isClosed = can.canChangeStatus && !can.canEdit && !!task.is_closed
      toast({
        title: t('View-only access'),
        description: isClosed
          ? t('This task is closed. Change its status to edit it again.')
          : t('You can read this task, but not change this.'),
      })
      return null
    }
    if (!(await confirmTaskFieldRemoval(base ?? task, patch))) return null
    if ('status' in patch) chosenStatuses.set(task.id, patch.status)
    try {
      const saved = await submitTaskUpdate(task.id, { ...patch, workspace_id: task.workspace_id }, base ?? { ...task })
      // Somebody may have taken it out of the list meanwhile: then the task gets the nearest one.
      const isLast = 'status' in patch && chosenStatuses.get(task.id) === patch.status
      const stored = saved.task as Task | null // which the person may not see any more
      if (isLast && stored && statusKey(stored.status) !== statusKey(patch.status))
        throw new Error('The selected status was not saved.')
      return stored
    } catch (error) {
      const { code, task: stored } = error as { code?: string; task?: Task | null }
      showTaskSaveError(error, 'tags' in patch ? 'Could not update task tags' : undefined)
      return code === 'TASK_EDIT_CONFLICT' ? (stored ?? task) : null
    }
  }
}
