import { useMemo } from 'react'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import { useParentTitles } from '#client/tasks/rows/useParentTitles.ts'
import type { TaskTableProps } from '#client/tasks/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** Says of subtasks, too, in which task they lie. */
export function useParentCaptions(tasks: readonly RecordOf<'Task'>[], captionOf: TaskTableProps['captionOf']) {
  const t = useText()
  const titles = useParentTitles(tasks)
  return useMemo(
    () => (task: RecordOf<'Task'>) => {
      const title = titles.get(task.parent_task_id ?? '')
      return joinFacts([title && t('Within: {0}', title), captionOf?.(task)])
    },
    [titles, captionOf, t],
  )
}
