import { useMemo } from 'react'
import { useSteady } from '#client/core/data/useSteady.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import type { TaskTableProps } from '#client/tasks/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** Says of subtasks, too, in which task they lie: that may be given to somebody else, and stand nowhere here. */
export function useParentCaptions(tasks: readonly RecordOf<'Task'>[], captionOf: TaskTableProps['captionOf']) {
  const t = useText()
  const ids = useMemo(() => [...new Set(tasks.flatMap(task => task.parent_task_id ?? []))].toSorted(), [tasks])
  const { records: parents } = useSteady(useTasksById(ids))
  return useMemo(() => {
    const titles = new Map(parents.map(({ id, title }) => [id, title]))
    return (task: RecordOf<'Task'>) => {
      const title = titles.get(task.parent_task_id ?? '')
      return joinFacts([title && t('Within: {0}', title), captionOf?.(task)])
    }
  }, [parents, captionOf, t])
}
