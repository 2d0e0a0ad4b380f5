import '#client/tasks/views/simple/simple.css'
import { useDates } from '#client/core/text/useDates.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { timeOfTask } from '#client/tasks/views/simple/mergeByTime.ts'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { useTimeline } from '#client/tasks/views/simple/useTimeline.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'

const drawStep = (task: RecordOf<'Task'>) => <Step key={task.id} task={task} />

/** The tasks of a list one after the other, by when they begin, are due, or were last changed. */
export default function ListTimelineView({ search }: ListLayoutProps) {
  const { tasks, isLoading, error, reload, loadMore } = useTimeline(search)
  if (!tasks.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  return (
    <div className="simple-timeline">
      <LongList as="ul" rows={tasks} rowHeight="60px" onNearEnd={loadMore}>
        {drawStep}
      </LongList>
    </div>
  )
}

function Step({ task }: { task: RecordOf<'Task'> }) {
  const t = useText()
  const { formatDate } = useDates()
  return (
    <li>
      <TaskEntry task={task}>{formatDate(timeOfTask(task)) || t('No date')}</TaskEntry>
    </li>
  )
}
