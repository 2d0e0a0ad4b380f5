import type { ReceivingProblem } from '#client/email/shared/useReceivingProblem.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface ReceivingNoticeProps {
  problem: ReceivingProblem
  className?: string
}

/** Stands above mails to which no new ones come. */
export const ReceivingNotice = ({ problem: { title, note, action }, className }: ReceivingNoticeProps) => (
  <Notice className={className}>
    <b>{title}</b>
    {note && <p>{note}</p>}
    {action && <div className="mt-sm">{action}</div>}
  </Notice>
)
