import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Queries } from '#server/core/database/database.ts'

/**
 * Whose address this is: of an account, or of a mailbox that people have proved to be theirs alone. One that is hosted here is not, once its
 * workspace has lost the domain.
 */
export async function findAuthors({ query }: Queries, address: string) {
  const account = await findAccount({ query }, address)
  const mailboxes = await query<{ account: string }>(
    `select distinct doc->'allowedUserIds'->>0 account from record
      where kind = 'MailboxConnection' and keys @> array['address:' || $1] and doc->>'kind' = 'PERSONAL'
        and doc->>'disconnectedAt' is null and doc->>'senderVerifiedUntil' > $2
        and not (doc->>'provider' = 'HOSTED' and exists (
          select from record lost where lost.home = record.home and lost.kind = 'HostedDomain'
            and lost.keys @> array['name:' || split_part($1, '@', 2)] and lost.doc->>'ownership' = 'UNVERIFIED'
        )) limit 5`,
    [address, new Date().toISOString()],
  )
  return [...new Set([account?.id ?? [], mailboxes.map(({ account }) => account)].flat())]
}

/** The channel that has this address, in whichever workspace it is. */
export async function findChannel({ query }: Queries, name: string) {
  const [channel] = await query<{ id: string; workspace: string }>(
    `select id, home workspace from record where kind = 'ChatChannel' and keys @> array['mail_name:' || $1]`,
    [name],
  )
  return channel
}
