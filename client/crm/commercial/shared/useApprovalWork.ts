import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { ApprovalState } from '#common/crm/commercial/approval/records.ts'

const PAGE = 50

/** Nobody decides about what is archived. */
const waiting = { where: [{ field: 'is_archived' as const, texts: ['true'], isNot: true }] }

/** What the person was asked to decide, the newest first. */
export function useApprovalWork(state: ApprovalState = 'PENDING', text = '') {
  const { user } = useAuth()
  const query = { state, reviewer_emails: user?.email }
  return useRecords(
    'CrmQuoteApproval',
    user
      ? {
          query,
          ...(state === 'PENDING' && waiting),
          ...(text && { text }),
          sort: '-created_date',
          limit: PAGE,
          countBy: 'state',
        }
      : null,
  )
}
