import { useAuth } from '#client/core/session/useAuth.ts'
import { useHostedMail } from '#client/email/hosting/data.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Its owner alone decides what a mailbox does by itself. */
export const isOwnMailbox = (
  { kind, connectionId, ownerUserId }: Pick<RecordOf<'HostedResource'>, 'kind' | 'connectionId' | 'ownerUserId'>,
  account: string | undefined,
) => kind === 'MAILBOX' && !!connectionId && ownerUserId === account

/** The mailboxes hosted here that the person owns. */
export function useOwnHostedMailboxes() {
  const { user } = useAuth()
  const { answer } = useHostedMail()
  return (answer?.resources ?? []).filter(resource => isOwnMailbox(resource, user?.id))
}
