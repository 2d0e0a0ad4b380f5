import { Link } from 'react-router'
import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { useListNames } from '#client/ui/destination/useListNames.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { toDayKey } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { taskDueDateKey } from '#common/tasks/taskVocabulary.ts'

interface TaskLinesProps {
  tasks: readonly RecordOf<'Task'>[]
  /** What stands at the end of each line, if not the day on which it is due. */
  momentOf?: (task: RecordOf<'Task'>) => string
}

/** Tasks by name, with where they lie, who does them and when. */
export function TaskLines({ tasks, momentOf }: TaskLinesProps) {
  const t = useText()
  const today = useToday()
  const dayLabel = useDayLabel()
  const listNames = useListNames()
  const { placeOf } = useTaskPlaces()
  const { everybody } = useMemberDirectory()
  return (
    <ul className="dash-tasks">
      {tasks.map(task => {
        const day = momentOf ? '' : taskDueDateKey(task, toDayKey)
        const [profile] = findProfiles(everybody, (task.assignee_emails ?? []).slice(0, 1))
        return (
          <li key={task.id}>
            <Link to={taskAddress(task.id)} onPointerEnter={preloadTaskDetail}>
              <StatusProgressCircle status={findStatusOption(placeOf(task).statuses, task)} />
              <bdi>{task.title}</bdi>
              <bdi className="dash-task-place">
                {task.personal_list ? t('Personal List') : listNames.get(task.list_id ?? '')}
              </bdi>
              {profile ? <PersonAvatar profile={profile} size={20} aria-label={personName(profile)} /> : <span />}
              <time data-late={!!day && day < today}>{momentOf ? momentOf(task) : day && dayLabel(day, today)}</time>
            </Link>
          </li>
        )
      })}
    </ul>
  )
}
