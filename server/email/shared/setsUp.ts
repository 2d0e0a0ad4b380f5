import type { Records } from '#common/core/records.ts'
import type { Caller } from '#server/core/reach/callers.ts'

/** Owner and admins set up the mailboxes that several people share, also those whose mails they do not read. */
export const managesMailboxes = ({ isOwner, standing, isPartner }: Caller) =>
  !isPartner && (isOwner || standing === 'MANAGE')

/** A personal mailbox belongs to its person alone. */
export const setsUp = (
  caller: Caller,
  { kind, allowedUserIds }: Pick<Records['MailboxConnection'], 'kind' | 'allowedUserIds'>,
) => (kind === 'SHARED' ? managesMailboxes(caller) : allowedUserIds.includes(caller.account))
