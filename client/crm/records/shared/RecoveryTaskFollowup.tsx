/*
 * Offers a button that starts a recovery task for a record, or leads to the task once recovery has
 * begun. The answer of `readRecovery` decides between the two, while an open request changes what
 * the button says and who sees it. Request and answer are both looked up by `record_id` together
 * with `recovers`, so two reasons on one record stay apart.
 */
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { openFollowUpTask } from '#client/crm/records/shared/openFollowUpTask.ts'
import { useText } from '#client/crm/records/work/copy.ts'
import { readRecovery } from '#client/crm/records/work/data.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

interface RecoveryTaskProps {
  record_id: string
  /** What speaks for it: "HEALTH", or the id of the form that the customer has answered. */
  recovers: string
  canEdit: boolean
}

/** Makes the task of winning back a customer who is not content, or leads to it. */
export function RecoveryTaskFollowup({ record_id, recovers, canEdit }: RecoveryTaskProps) {
  const t = useText()
  const taskModalBackground = useTaskBackground()
  const { open } = useRequest('CONNECTED_WORK', `${record_id} ${recovers}`)
  // Reads again when the record changes, and also when the task named in the last answer does, so
  // that the link follows a new title.
  const { answer, error, reload } = useAnswer(
    () => readRecovery({ record_id, recovers, __fresh: true }),
    (change, known) => change.id === record_id || (!!known?.task && change.id === known.task.entity_id),
    `${record_id} ${recovers}`,
  )
  if (!answer) return <ErrorNotice error={error} onRetry={reload} />
  const { isBegun, task } = answer
  if (isBegun)
    return (
      <p>
        {t('One original recovery Task is already linked.')}{' '}
        {task && (
          <Link className="font-medium text-primary" to={taskAddress(task.entity_id)} state={{ taskModalBackground }}>
            <bdi>{task.title}</bdi>
          </Link>
        )}
      </p>
    )
  // An open request outweighs `canEdit`: it can still be confirmed where the record may not be
  // edited.
  if (!canEdit && !open) return null
  return (
    <Button
      variant="secondary"
      size="sm"
      className="self-start justify-self-start"
      onClick={() => openFollowUpTask({ record_id, recovers })}
    >
      {open ? t('Confirm previous task creation') : t('Create one reviewed recovery Task')}
    </Button>
  )
}
