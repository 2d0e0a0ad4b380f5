import '#client/tasks/views/simple/simple.css'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { TaskMap } from '#client/tasks/views/TaskMap.tsx'
import { RiridaLocation } from '#client/ui/icons/RiridaLocation.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { RiridaPanel } from '#client/ui/kit/RiridaPanel.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { taskPlace } from '#common/tasks/taskPlace.ts'

const MOST_TASKS = 60

/** The tasks of a list that take place somewhere. */
export default function ListMapView({ search }: ListLayoutProps) {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('Task', {
    ...search,
    where: [...(search.where ?? []), { field: 'location', texts: [''], isNot: true }],
    projection: 'task_list',
    limit: MOST_TASKS,
  })
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  if (!records.length) return <AppEmptyState icon={RiridaLocation} title={t('No task locations available.')} />
  return (
    <div className="simple-map">
      <RiridaPanel>
        <SectionHeader title={t('Tasks with location')} />
        <ul>{records.slice(0, MOST_TASKS).map(drawTask)}</ul>
      </RiridaPanel>
      <TaskMap tasks={records} describe={task => <TaskEntry task={task} />} />
    </div>
  )
}

const drawTask = (task: RecordOf<'Task'>) => (
  <li key={task.id}>
    <TaskEntry task={task} mark={<RiridaLocation size={16} className="text-muted" />}>
      <bdi>{taskPlace(task).text}</bdi>
    </TaskEntry>
  </li>
)
