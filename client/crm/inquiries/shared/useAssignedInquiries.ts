import { useEffect } from 'react'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { followChannel } from '#client/core/live/followChannel.ts'
import { shareFollowing } from '#client/core/live/shareFollowing.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { INQUIRY_NEWS } from '#common/crm/inquiries/news.ts'

const useInquiries = createSharedAnswers(
  (_workspaceId: string) => inquiries.getAssignedInquiries({ __fresh: true }),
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

/** What was passed on to the person here, and waits for them. */
export function useAssignedInquiries() {
  const waiting = useInquiries(useActiveWorkspaceId())
  const { answer, error, reload } = waiting
  useEffect(() => follow(reload), [reload])
  // Whoever no longer manages the CRM sees none of them any more.
  return { ...waiting, answer: isRefusedAccess(error) ? undefined : answer }
}
