import type { ProposalStatus } from '#common/assistant/runs.ts'

/** The status by now: nobody touches a proposal when its time is over. */
export const proposalStatus = (
  { status, expires_at }: { status: ProposalStatus; expires_at?: string },
  now: Date,
): ProposalStatus => (status === 'PENDING' && expires_at && expires_at <= now.toISOString() ? 'EXPIRED' : status)
