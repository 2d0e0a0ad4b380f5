import '#client/tasks/views/simple/simple.css'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useDates } from '#client/core/text/useDates.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

const MOST_TASKS = 40

/** What was last changed in a list. */
export default function ListActivityView({ search }: ListLayoutProps) {
  const { formatDate } = useDates()
  const ageLabel = useAgeLabel()
  const { records, isLoading, error, reload } = useRecords('Task', {
    ...search,
    projection: 'task_list',
    sort: '-updated_date',
    limit: MOST_TASKS,
  })
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  return (
    <ul className="simple-activity">
      {records.slice(0, MOST_TASKS).map(task => (
        <li key={task.id}>
          <TaskEntry task={task}>
            <time
              dateTime={task.updated_date}
              data-tooltip={formatDate(task.updated_date, { dateStyle: 'medium', timeStyle: 'short' })}
            >
              {ageLabel(task.updated_date)}
            </time>
            <ChevronRightGlyph />
          </TaskEntry>
        </li>
      ))}
    </ul>
  )
}
