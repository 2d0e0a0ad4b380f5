import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { authorsOf } from '#common/email/read/authorsOf.ts'
import type { ParsedMail } from '#common/email/read/parsedMail.ts'

/** Says who has written a mail, and which addresses are those of colleagues and mailboxes of the workspace, who are no customers. */
export function useMailAuthors() {
  const { everybody } = useMemberDirectory()
  const { records: mailboxes } = useRecords('MailboxConnection', { sort: 'name', limit: 1000 })
  const { records: aliases } = useRecords('SendingAlias', { query: { state: 'ACTIVE' }, limit: 1000 })
  return useMemo(() => {
    const own = new Set([
      ...everybody.map(({ email }) => normalizeEmail(email)),
      ...mailboxes.map(each => normalizeEmail(each.address)),
    ])
    const others = new Set(aliases.map(({ address }) => normalizeEmail(address)))
    const isOurs = (address: string) => own.has(normalizeEmail(address))
    return {
      isOurs,
      authorOf: ({ parsed }: { parsed: Pick<ParsedMail, 'from' | 'replyTo'> }) =>
        authorsOf(parsed, address => isOurs(address) || others.has(normalizeEmail(address)))[0],
    }
  }, [everybody, mailboxes, aliases])
}
