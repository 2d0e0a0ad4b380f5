import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { authorsOf } from '#common/email/read/authorsOf.ts'
import type { ParsedMail } from '#common/email/read/parsedMail.ts'

/** Says who has written a mail, and which addresses are those of colleagues and mailboxes of the workspace, who are no customers. */
export function useMailAuthors() {
  const { everybody } = useMemberDirectory()
  const { records: mailboxes } = useRecords('MailboxConnection', { sort: 'name', limit: 1000 })
  const { records: aliases } = useRecords('SendingAlias', { query: { state: 'ACTIVE' }, limit: 1000 })
  return useMemo(() => {
    const keyOf = (address: string) => address.trim().toLowerCase()
    const own = new Set([...everybody.map(({ email }) => keyOf(email)), ...mailboxes.map(each => keyOf(each.address))])
    const others = new Set(aliases.map(({ address }) => keyOf(address)))
    const isOurs = (address: string) => own.has(keyOf(address))
    return {
      isOurs,
      authorOf: ({ parsed }: { parsed: Pick<ParsedMail, 'from' | 'replyTo'> }) =>
        authorsOf(parsed, address => isOurs(address) || others.has(keyOf(address)))[0],
    }
  }, [everybody, mailboxes, aliases])
}
