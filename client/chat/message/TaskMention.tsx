import { EntityMentionCard, type EntityMentionCardProps } from '#client/chat/message/EntityMentionCard.tsx'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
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
  return <EntityMentionCard {...props} title={task.title} icon={<StatusProgressCircle status={status} size={14} />} />
}
