import { useTaskRules } from '#client/tasks/detail/useTaskCapabilities.ts'
import { useTaskSaves } from '#client/tasks/detail/useTaskSaves.ts'
import type { Level } from '#common/access/reach.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'

/**
 * Changes tasks where a view shows them. It asks before something is taken away, shows the change at once in every view, and
 * says by itself what went wrong. Answers the task as it is then, or null if it stays as it was.
 *
 * `level` is what the person holds where the tasks lie, if that is known.
 */
export function useTaskFieldEdits(level?: Level | null) {
  const rulesOf = useTaskRules(level)
  const save = useTaskSaves('Task update failed')
  return (task: RecordOf<'Task'>, patch: Patch<'Task'>) => save(task, patch, rulesOf(task))
}
