import { Link } from 'react-router'
import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { useWorkTasks } from '#client/dashboards/work/widgets/useWorkTasks.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { addDays, toDayKey } from '#common/core/days.ts'
import { taskDueDateKey } from '#common/tasks/taskVocabulary.ts'

/** What comes next, in the order in which it comes. */
export function Agenda({ limit }: { limit: number }) {
  const t = useText()
  const today = useToday()
  const dayLabel = useDayLabel()
  const { records, isLoading } = useWorkTasks({
    query: { is_completed: false },
    where: [
      { field: 'is_archived', texts: ['true'], isNot: true },
      { field: 'due_date', texts: [today, addDays(today, 6)], isRange: true },
    ],
    sort: 'due_date',
    limit: 8,
  })
  if (!records.length) return !isLoading && <p className="dash-none">{t('Nothing is planned for the next days.')}</p>
  return (
    <ul className="dash-agenda">
      {records.slice(0, limit).map(task => (
        <li key={task.id}>
          <Link to={taskAddress(task.id)} onPointerEnter={preloadTaskDetail}>
            <time>{dayLabel(taskDueDateKey(task, toDayKey), today, { weekday: 'short' })}</time>
            <RiridaPlainTasks size={14} aria-hidden />
            <bdi>{task.title}</bdi>
          </Link>
        </li>
      ))}
    </ul>
  )
}
