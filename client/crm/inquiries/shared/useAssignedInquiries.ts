import { useEffect } from 'react'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { followChannel } from '#client/core/live/followChannel.ts'
import { shareFollowing } from '#client/core/live/shareFollowing.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { INQUIRY_NEWS } from '#common/crm/inquiries/news.ts'

const useInquiries = createSharedAnswers(
  async (_workspaceId: string, isAsked?: 'asked') =>
    isAsked && (await inquiries.getAssignedInquiries({ __fresh: true })),
  // One that the person has made in another window is done here too.
  ({ entity, action }) => entity === 'CrmRecord' && action === 'created',
)

const follow = shareFollowing((reload: () => void) =>
  followChannel(INQUIRY_NEWS, {
    enter: 'inquiries:watch',
    event: 'inquiries:changed',
    onEvent: reload,
    onEnter: reload,
  }),
)

/** What was passed on to the person here, and waits for them. Only those who configure the CRM get any. */
export function useAssignedInquiries() {
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const waiting = useInquiries(useActiveWorkspaceId(), mayConfigure ? 'asked' : undefined)
  const { answer, error, reload } = waiting
  useEffect(() => (mayConfigure ? follow(reload) : undefined), [mayConfigure, reload])
  // Whoever no longer manages the CRM sees none of them any more.
  return { ...waiting, answer: isRefusedAccess(error) ? undefined : answer }
}
