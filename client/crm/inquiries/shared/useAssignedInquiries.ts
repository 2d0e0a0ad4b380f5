import { useEffect, useSyncExternalStore } from 'react'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { followChannel } from '#client/core/live/followChannel.ts'
import { shareFollowing } from '#client/core/live/shareFollowing.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { INQUIRY_NEWS } from '#common/crm/inquiries/news.ts'

const answers = createSharedAnswers(
  () => inquiries.getAssignedInquiries({ __fresh: true }),
  // One that the person has made in another window is done here too.
  ({ entity }) => entity === 'CrmRecord',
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
  const { subscribe, getSnapshot, reload } = answers(getActiveWorkspaceId(), getAccountId())
  const state = useSyncExternalStore(subscribe, getSnapshot)
  useEffect(() => follow(reload), [reload])
  // Whoever no longer manages the CRM sees none of them any more.
  return { ...state, reload, answer: isRefusedAccess(state.error) ? undefined : state.answer }
}
