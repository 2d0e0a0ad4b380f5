import { useText } from '#client/attendance/leave/copy.ts'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import type { LeaveStatus } from '#common/attendance/leave/records.ts'

const tones = { APPROVED: 'success', CANCELLED: 'neutral', PENDING: 'warning', REJECTED: 'danger' } as const

export function useStatusWords() {
  const t = useText()
  return {
    APPROVED: t('Approved'),
    CANCELLED: t('Cancelled'),
    PENDING: t('Pending'),
    REJECTED: t('Rejected'),
  } satisfies Record<LeaveStatus, string>
}

export function LeaveStatusBadge({ status }: { status: LeaveStatus }) {
  return <RiridaBadge tone={tones[status]}>{useStatusWords()[status]}</RiridaBadge>
}
