import { useText } from '#client/interactions/hub/copy.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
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

/** How a connection stands, as a dot with a word. */
export function ConnectionStatus({ status }: { status: string }) {
  const t = useText()
  const [label, color] = Object.hasOwn(looks, status) ? looks[status as InteractionStatus] : []
  return (
    <span className="inline-flex flex-none items-center gap-xs type-caption text-muted">
      <i aria-hidden className={classNames('size-[8px] rounded-full', color ?? 'bg-surface-3')} />
      {label ? t(label) : status}
    </span>
  )
}
