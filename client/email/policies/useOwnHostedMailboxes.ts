import { useAuth } from '#client/core/session/useAuth.ts'
import { useHostedMail } from '#client/email/hosting/data.ts'

/** The mailboxes hosted here that the person owns, and so decides what these do by themselves. */
export function useOwnHostedMailboxes() {
  const { user } = useAuth()
  const { answer } = useHostedMail()
  return (answer?.resources ?? []).filter(
    ({ kind, connectionId, ownerUserId }) => kind === 'MAILBOX' && !!connectionId && ownerUserId === user?.id,
  )
}
