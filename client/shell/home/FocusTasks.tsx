/*
 * Merges the tasks it is given with those just captured, ranks them, and shows at most seven rows.
 * Status circles and the statuses needed for ticking off both come from the same workflows,
 * through two resolvers. Ticking a row sends the change through completeTask and offers an undo
 * that goes through reopenTask. The component holds no state of its own: order and content follow
 * from the props and the hooks at each render.
 */
import { Link } from 'react-router'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import { useAllTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/shell/home/copy.ts'
import { completeTask, reopenTask } from '#client/shell/home/data.ts'
import { taskPath } from '#client/shell/shared/searchResultPath.ts'
import { useListNames } from '#client/ui/destination/useListNames.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { toDayKey } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { rankFocusTasks } from '#common/tasks/focus.ts'
import { createStatusesResolver, createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'
import { taskDueDateKey } from '#common/tasks/taskVocabulary.ts'

interface FocusTasksProps {
  tasks: readonly RecordOf<'Task'>[]
  /** Those that the person has just written down stand first, or they would look for them below all that is late. */
  captured: readonly string[]
}

/** The tasks that deserve attention first. Each can be ticked off, and leads to where it stands. */
export function FocusTasks({ tasks, captured }: FocusTasksProps) {
  const t = useText()
  const today = useToday()
  const isPhone = usePhoneLayout()
  const dayLabel = useDayLabel()
  const listNames = useListNames()
  const workflows = useStatusWorkflows()
  const priorities = useAllTaskPriorities()
  const statusOf = createTaskStatusResolver(workflows)
  const statusesOf = createStatusesResolver(workflows)

  // With captured ['b', 'a'], b gets 0, a gets 1 and every other task gets 2. As sorting is
  // stable, those that share the last place keep the order of their rank.
  const placeOf = ({ id }: RecordOf<'Task'>) => (captured.includes(id) ? captured.indexOf(id) : captured.length)
  // Whoever has much to do does not have them all here.
  const written = useTasksById(captured).records
  // Keyed by id, so a task that is in both sources appears once. The later entry wins, which means
  // the record read by its id replaces the one from the props.
  const known = new Map([...tasks, ...written].map(task => [task.id, task]))
  // The limit stays open here because the cut must come after the sorting. With a limit of 7 at
  // this point, a captured task ranked ninth would be gone before it could be moved to the front.
  const shown = rankFocusTasks([...known.values()], priorities, { today, limit: Infinity })
    .toSorted((one, other) => placeOf(one) - placeOf(other))
    .slice(0, 7)

  function complete(task: RecordOf<'Task'>) {
    // Holds the task as it was when the row was drawn, so reopenTask writes back the status from
    // before the completion and not a general "open" one.
    const undo = () => void attempt(() => reopenTask(task), { failed: t('The task is still done') })
    const done = {
      title: t('Task completed'),
      description: task.title,
      action: <ToastAction onClick={undo}>{t('Undo')}</ToastAction>,
    }
    // The statuses belong to this task's own list, since "done" can have a different value in
    // each. completeTask takes the first that counts as done, and the plain value 'done' if there
    // is none.
    void attempt(() => completeTask(task, statusesOf(task)), { done, failed: t('Could not complete the task') })
  }

  return (
    <ul className="home-tasks">
      {shown.map(task => {
        // May be missing: then the row has no label and is not late. The comparison with today is
        // strict, so a task that is due today is not marked late either.
        const day = taskDueDateKey(task, toDayKey)
        const place = task.personal_list ? t('Personal List') : listNames.get(task.list_id ?? '')
        return (
          <li key={task.id} className="home-task">
            <button type="button" aria-label={t('Complete {0}', task.title)} onClick={() => complete(task)}>
              <StatusProgressCircle status={statusOf(task)} size={isPhone ? 22 : 14} aria-hidden />
            </button>
            <Link dir="auto" to={taskPath({ task_id: task.id, list_id: task.list_id })}>
              {task.title}
            </Link>
            <span dir="auto" className="home-task-place">
              {place}
            </span>
            <time dateTime={day} data-late={!!day && day < today}>
              {day && dayLabel(day, today)}
            </time>
          </li>
        )
      })}
    </ul>
  )
}
