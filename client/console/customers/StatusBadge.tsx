import { useText } from '#client/console/customers/copy.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import type { AccountSummary, Member, WorkspaceSummary } from '#common/console/functions.ts'

type Status = AccountSummary['status'] | Member['status'] | WorkspaceSummary['status']

const tones: Partial<Record<Status, string>> = {
  active: 'rd-tone-success',
  ACTIVE: 'rd-tone-success',
  suspended: 'rd-tone-danger',
  DISABLED: 'rd-tone-danger',
  invited: 'rd-tone-warning',
}

/** How an account, a membership or a workspace stands. What is closed catches the eye. */
export function StatusBadge({ status }: { status: Status }) {
  const t = useText()
  const words: Record<Status, string> = {
    active: t('Active'),
    ACTIVE: t('Active'),
    suspended: t('Suspended'),
    DISABLED: t('Disabled'),
    DEACTIVATED: t('Deleted'),
    deactivated: t('Left'),
    invited: t('Invited'),
  }
  return (
    <Badge variant="secondary" className={tones[status]}>
      {words[status]}
    </Badge>
  )
}
