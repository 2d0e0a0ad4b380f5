import { useState, useSyncExternalStore } from 'react'
import { createCounting, kindsOfWork } from '#client/core/data/createCounting.ts'
import { useAllTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { getBusiestTasks } from '#client/dashboards/work/data.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { TaskLines } from '#client/dashboards/work/widgets/TaskLines.tsx'
import { UnreadWidget } from '#client/dashboards/work/widgets/UnreadWidget.tsx'
import { useDueTasks, useWorkTasks } from '#client/dashboards/work/widgets/useWorkTasks.ts'
import { toDayKey } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { rankFocusTasks } from '#common/tasks/focus.ts'
import { prioritiesOfLevel } from '#common/tasks/priorities.ts'
import { taskDueDateKey } from '#common/tasks/taskVocabulary.ts'

interface ListedProps {
  /** How the tasks were read. */
  read: { isLoading: boolean; error: Error | null; reload: () => void }
  tasks: readonly RecordOf<'Task'>[]
  /** What it says when there are none. */
  none: string
  momentOf?: (task: RecordOf<'Task'>) => string
}

function Listed({ read, tasks, none, momentOf }: ListedProps) {
  if (tasks.length) return <TaskLines tasks={tasks} momentOf={momentOf} />
  if (read.isLoading || read.error) return <UnreadWidget {...read} />
  return <p className="dash-none">{none}</p>
}

/** What deserves attention first. */
export function PressingTasks({ limit }: { limit: number }) {
  const t = useText()
  const today = useToday()
  const priorities = useAllTaskPriorities()
  const due = useDueTasks()
  // Where much is late, these may not be among what is due first.
  const important = useDueTasks(prioritiesOfLevel(priorities, 'urgent', 'high'))
  const tasks = new Map([...due.records, ...important.records].map(task => [task.id, task]))
  return (
    <Listed
      read={due.isLoading || due.error ? due : important}
      tasks={rankFocusTasks([...tasks.values()], priorities, { today, limit })}
      none={t('Nothing waits for you.')}
    />
  )
}

export function LateTasks({ limit }: { limit: number }) {
  const t = useText()
  const today = useToday()
  const read = useDueTasks()
  const isLate = (task: RecordOf<'Task'>) => {
    const day = taskDueDateKey(task, toDayKey)
    return !!day && day < today
  }
  return <Listed read={read} tasks={read.records.filter(isLate).slice(0, limit)} none={t('Nothing is overdue.')} />
}

/** What people have changed and said the most about in a week. */
export function BusiestTasks({ limit }: { limit: number }) {
  const { project } = useFigures()
  return <BusiestOf key={project} limit={limit} project={project} />
}

function BusiestOf({ limit, project }: { limit: number; project: string }) {
  const t = useText()
  const [{ subscribe, getSnapshot, reload }] = useState(() =>
    createCounting(
      isFresh => getBusiestTasks({ ...(project && { project }), __fresh: isFresh }),
      [...kindsOfWork, 'Comment'],
    ),
  )
  const { counted, error } = useSyncExternalStore(subscribe, getSnapshot)
  const ids = counted?.map(({ task_id }) => task_id) ?? []
  const found = useWorkTasks(ids.length ? { query: { id: ids }, limit: 100 } : null)
  const read = counted ? found : { isLoading: !error, error: (error as Error | undefined) ?? null, reload }
  const tasks = found.records.toSorted((one, other) => ids.indexOf(one.id) - ids.indexOf(other.id))
  return <Listed read={read} tasks={tasks.slice(0, limit)} none={t('Nothing here yet.')} />
}

export function RecentTasks({ limit }: { limit: number }) {
  const t = useText()
  const ageLabel = useAgeLabel()
  const read = useWorkTasks({ sort: '-updated_date', limit: 8 })
  return (
    <Listed
      read={read}
      tasks={read.records.slice(0, limit)}
      none={t('Nothing here yet.')}
      momentOf={({ updated_date }) => ageLabel(updated_date)}
    />
  )
}
