import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/tasks/conflicts/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { mayResolveConflict } from '#common/tasks/taskCapabilities.ts'

/** Says on an open task that two versions of it wait for a decision. */
export default function OpenConflict() {
  const t = useText()
  const { user } = useAuth()
  const { task, capabilities } = useTaskDetail()
  const query = { existing_entity_id: task.id, status: 'OPEN' } as const
  const { records } = useRecords('ImportConflict', capabilities.canChangeStatus ? { query } : null)
  const conflict = records.find(each => mayResolveConflict(capabilities, task, each, user?.email ?? ''))
  if (!conflict) return null
  return (
    <Notice
      action={
        <Button asChild size="sm" variant="secondary">
          <Link to={createPageUrl('ImportConflicts', { conflict_id: conflict.id })}>{t('Compare')}</Link>
        </Button>
      }
    >
      {conflict.import_run_id
        ? t('An imported file says something else of this task. Both versions wait for a decision.')
        : t('This task was changed in two ways at once. Both versions wait for a decision.')}
    </Notice>
  )
}
