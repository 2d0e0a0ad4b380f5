import { useToday } from '#client/core/text/clock.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { TaskLines } from '#client/dashboards/work/widgets/TaskLines.tsx'
import { useDueTasks, useWorkTasks } from '#client/dashboards/work/widgets/useWorkTasks.ts'
import { WaitingWidget } from '#client/dashboards/work/widgets/WaitingWidget.tsx'
import { UnreadHint } from '#client/shell/shared/UnreadHint.tsx'
import { toDayKey } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { rankFocusTasks } from '#common/tasks/focus.ts'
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
  if (read.isLoading) return <WaitingWidget />
  if (read.error) return <UnreadHint onRetry={read.reload} />
  return <p className="dash-none">{none}</p>
}

/** What deserves attention first. */
export function PressingTasks({ limit }: { limit: number }) {
  const t = useText()
  const today = useToday()
  const read = useDueTasks()
  return (
    <Listed read={read} tasks={rankFocusTasks(read.records, { today, limit })} none={t('Nothing waits for you.')} />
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

export function RecentTasks({ limit }: { limit: number }) {
  const t = useText()
  const today = useToday()
  const momentLabel = useMomentLabel()
  const read = useWorkTasks({ sort: '-updated_date', limit: 8 })
  return (
    <Listed
      read={read}
      tasks={read.records.slice(0, limit)}
      none={t('Nothing here yet.')}
      momentOf={({ updated_date }) => momentLabel(updated_date, today)}
    />
  )
}
