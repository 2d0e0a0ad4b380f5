import { Link } from 'react-router'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useText } from '#client/interactions/work/copy.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import type { InteractionContainer } from '#common/interactions/work/containers.ts'
import type { SharedTask } from '#common/interactions/work/functions.ts'
import type { SharedTaskStatus } from '#common/interactions/work/records.ts'

const statuses = {
  ROUTING: 'Waits for a person',
  ASSIGNED: 'Assigned',
  DECLINED: 'Declined',
} as const satisfies Record<SharedTaskStatus, string>

interface SharedTaskRowProps {
  task: SharedTask
  interaction: Interaction
  workspaceId: string
  container?: InteractionContainer
  /** Missing for those who do not decide about it. */
  onRoute?: () => void
}

/** A task that was handed over, with who has it now. */
export function SharedTaskRow({ task, interaction, workspaceId, container, onRoute }: SharedTaskRowProps) {
  const t = useText()
  const ageLabel = useAgeLabel()
  const { title, status, taskId, privateTaskId, sourceTaskId, assigneeEmail, sharedBy, createdAt, note } = task
  const nameOf = (email: string) =>
    interaction.participants.find(({ user_email }) => user_email === email)?.display_name || email
  const isOwn = task.sourceWorkspaceId === workspaceId
  const details = [
    isOwn ? t('Sent by {0}', nameOf(sharedBy)) : t('From {0}', nameOf(sharedBy)),
    ageLabel(createdAt),
    container?.name,
    assigneeEmail && nameOf(assigneeEmail),
    task.attachmentCount > 0 && (task.attachmentCount === 1 ? t('1 file') : t('{0} files', task.attachmentCount)),
  ]
  return (
    <li className="flex flex-wrap items-center gap-sm border-b border-grid py-sm last:border-0">
      <div className="min-w-0 flex-1 basis-[260px]">
        <p className="flex min-w-0 items-center gap-sm">
          <Link to={taskAddress(taskId)} className="min-w-0 truncate">
            <bdi className="block truncate font-medium">{title}</bdi>
          </Link>
          <Badge variant={status === 'DECLINED' ? 'outline' : 'secondary'}>
            {task.isCompleted ? t('Done') : t(statuses[status])}
          </Badge>
        </p>
        <p className="truncate type-caption text-muted">{joinFacts(details)}</p>
        {note && (
          <p dir="auto" className="text-muted">
            {note}
          </p>
        )}
      </div>
      {(isOwn ? sourceTaskId : privateTaskId) && (
        <Button asChild size="sm" variant="ghost">
          <Link to={taskAddress((isOwn ? sourceTaskId : privateTaskId)!)}>{t('Linked task')}</Link>
        </Button>
      )}
      {onRoute && (
        <Button size="sm" variant="secondary" onClick={onRoute}>
          {status === 'ROUTING' ? t('Route') : t('Change')}
        </Button>
      )}
    </li>
  )
}
