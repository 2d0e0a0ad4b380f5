import { EntityMentionCard, type EntityMentionCardProps } from '#client/chat/message/EntityMentionCard.tsx'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { prioritiesForTask } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

/** As all who show the places of a workspace read them, so that this reads nothing more. */
const everySpace = { limit: 5000 }

interface TaskMentionProps extends EntityMentionCardProps {
  workspaceId?: string
}

/** A task in a text, as it is now. Who may not see it reads what it was called when somebody mentioned it. */
export function TaskMention({ workspaceId, ...props }: TaskMentionProps) {
  const { record: task } = useRecord('Task', props.mention.mentionId, { projection: 'task_list', workspaceId })
  const { records: spaces } = useRecords('Space', everySpace, { workspaceId })
  if (!task) return <EntityMentionCard {...props} />
  const status = createTaskStatusResolver({ spaces })(task)
  return (
    <EntityMentionCard {...props} title={task.title} icon={<StatusProgressCircle status={status} size={14} />}>
      {props.interactive !== false && <Standing task={task} status={status} />}
    </EntityMentionCard>
  )
}

interface StandingProps {
  task: RecordOf<'Task'>
  status: ReturnType<ReturnType<typeof createTaskStatusResolver>>
}

/** How far a task is, how much it presses, and until when. */
function Standing({ task, status }: StandingProps) {
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const catalog = useTaskPriorityCatalog(task.workspace_id ?? undefined)
  const { priority, due_date } = task
  return (
    <small className="mention-standing">
      <bdi>{localizedStatusLabel(status, language)}</bdi>
      {priority && <TaskPriorityFlag value={priority} priorities={prioritiesForTask(catalog, task)} />}
      {due_date && (
        <span>
          <RiridaPlainCalendar size={14} />
          <bdi>
            <time dateTime={due_date}>{formatDate(due_date.slice(0, 10), { day: 'numeric', month: 'short' })}</time>
          </bdi>
        </span>
      )}
    </small>
  )
}
