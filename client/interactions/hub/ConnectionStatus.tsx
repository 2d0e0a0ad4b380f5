import { useText } from '#client/interactions/hub/copy.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import type { InteractionStatus } from '#common/interactions/terms.ts'

const looks = {
  PENDING: ['Request sent', 'bg-warning'],
  COUNTERED: ['Terms changed', 'bg-warning'],
  ACTIVE: ['Connected', 'bg-success'],
  SUSPENDED: ['Paused', 'bg-info'],
  DECLINED: ['Declined', 'bg-surface-3'],
  WITHDRAWN: ['Withdrawn', 'bg-surface-3'],
  EXPIRED: ['Expired', 'bg-surface-3'],
  ENDED: ['Ended', 'bg-surface-3'],
} as const satisfies Record<InteractionStatus, [string, string]>

interface ConnectionStatusProps {
  interaction: Pick<Interaction, 'status' | 'awaits_workspace_id'>
  workspaceId: string
}

/** How a connection stands for a workspace, as a dot with a word. */
export function ConnectionStatus({ interaction, workspaceId }: ConnectionStatusProps) {
  const t = useText()
  const { status, awaits_workspace_id } = interaction
  const [known, color] = Object.hasOwn(looks, status) ? looks[status] : []
  const label = status === 'PENDING' && awaits_workspace_id === workspaceId ? 'Request received' : known
  return (
    <span className="inline-flex flex-none items-center gap-xs type-caption text-muted">
      <i aria-hidden className={classNames('size-[8px] rounded-full', color ?? 'bg-surface-3')} />
      {label ? t(label) : status}
    </span>
  )
}
