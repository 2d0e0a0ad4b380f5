import type { Conversation } from '#common/chat/functions.ts'

/** Whether the two people of a conversation talk to each other, as one of them sees it. */
export function messageRequestOf(
  { request_state, requested_by_id, blocked_by_ids: blocked = [] }: Conversation,
  account: string | undefined,
) {
  const isBlocked = blocked.length > 0
  const isPending = !isBlocked && request_state === 'pending'
  return {
    isBlocked,
    isBlockedByMe: !!account && blocked.includes(account),
    isPending,
    /** Somebody else has asked. */
    isIncoming: isPending && requested_by_id !== account,
  }
}
