import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { RecordOf } from '#common/core/records.ts'
import { MOST_EMAIL_CONNECTIONS } from '#common/crm/messaging/mail/records.ts'

/** One mail about a record, in the one direction or the other. */
export type CaseEmail = { id: string; date: string } & (
  | {
      received: RecordOf<'RetrievedMessage'>
      /** A colleague has sent it from the mailbox in another mail program. */
      isOurs: boolean
      sent?: undefined
    }
  | { sent: RecordOf<'OutgoingEmail'>; isOurs: true; received?: undefined }
)

const SHOWN = 20

/** Both directions in one line of time. Where one list goes on, nothing shows yet that is older than its last row. */
function joinEmails(
  received: readonly RecordOf<'RetrievedMessage'>[],
  sent: readonly RecordOf<'OutgoingEmail'>[],
  hasMore: { received: boolean; sent: boolean },
  sentFolders: readonly RecordOf<'MailFolder'>[],
): CaseEmail[] {
  // Many mail servers keep what is sent through them, so that it comes back.
  const own = new Set(sent.flatMap(({ messageId }) => messageId ?? []))
  const rows: CaseEmail[] = [
    ...received
      .filter(({ parsed }) => !own.has(parsed.messageId ?? ''))
      .map(mail => ({
        id: mail.id,
        date: mail.created_date,
        received: mail,
        isOurs: sentFolders.some(({ id }) => mail.folderIds.includes(id)),
      })),
    ...sent.map(mail => ({ id: mail.id, date: mail.created_date, sent: mail, isOurs: true as const })),
  ]
  const oldest = (list: readonly { created_date: string }[], goesOn: boolean) =>
    goesOn ? (list.at(-1)?.created_date ?? '') : ''
  const since = [oldest(received, hasMore.received), oldest(sent, hasMore.sent)].toSorted().at(-1)!
  return rows
    .filter(({ date }) => date >= since)
    .toSorted((one, other) => (one.date === other.date ? 0 : one.date < other.date ? 1 : -1))
}

/** What customers and colleagues have written to each other about a record, as far as the person reads the mailboxes. */
export function useCaseEmails(record_id: string) {
  const connections = useRecords('CrmEmailConnection', { query: { record_id }, limit: MOST_EMAIL_CONNECTIONS })
  const threadId = useMemo(
    () => [...new Set(connections.records.map(({ thread_id }) => thread_id))].toSorted(),
    [connections.records],
  )
  const search = threadId.length
    ? ({ query: { threadId }, sort: '-created_date', projection: 'row', limit: SHOWN } as const)
    : null
  const received = useRecords('RetrievedMessage', search)
  const sent = useRecords('OutgoingEmail', search)
  const sentFolders = useRecords('MailFolder', threadId.length ? { query: { specialUse: 'SENT' }, limit: 1000 } : null)
  const { records: mailboxes } = useRecords('MailboxConnection', threadId.length ? { sort: 'name', limit: 1000 } : null)
  const own = new Set(connections.records.map(({ connection_id }) => connection_id))
  const hasMore = { received: received.hasMore, sent: sent.hasMore }
  return {
    /** Where the customer may write at any moment. */
    mailboxes: mailboxes.filter(({ id }) => own.has(id)),
    emails: sentFolders.isLoading ? [] : joinEmails(received.records, sent.records, hasMore, sentFolders.records),
    isLoading: [connections, received, sent, sentFolders].some(({ isLoading }) => isLoading),
    error: connections.error ?? received.error ?? sent.error ?? sentFolders.error,
    hasMore: hasMore.received || hasMore.sent,
    loadMore: () => {
      if (hasMore.received) received.loadMore()
      if (hasMore.sent) sent.loadMore()
    },
    reload: () => {
      for (const list of [connections, received, sent, sentFolders]) list.reload()
    },
  }
}
