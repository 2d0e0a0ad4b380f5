import { TaskFamily } from '#client/tasks/rows/TaskFamily.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface TaskRowsProps {
  tasks: readonly RecordOf<'Task'>[]
  /** Is called when the last rows come near. */
  onNearEnd?: () => void
}

const drawTask = (task: RecordOf<'Task'>) => <TaskFamily key={task.id} task={task} />

/** Tasks with those that lie in them. They stand in a `TaskTable`. */
export function TaskRows({ tasks, onNearEnd }: TaskRowsProps) {
  return (
    <LongList as="ul" rows={tasks} rowHeight="var(--table-row-h)" onNearEnd={onNearEnd}>
      {drawTask}
    </LongList>
  )
}
