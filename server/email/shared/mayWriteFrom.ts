import type { RecordOf } from '#common/core/records.ts'
import { isActiveAlias } from '#common/email/setup/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** Whether mails of a mailbox may go out from this address: its own, or an alias that somebody has approved. */
export async function mayWriteFrom(
  records: Pick<Reading, 'list'>,
  { id: connectionId, address: own }: RecordOf<'MailboxConnection'>,
  address: string,
) {
  if (address === own) return true
  const aliases = await records.list('SendingAlias', { query: { connectionId, address } })
  return aliases.some(alias => isActiveAlias(alias, Date.now()))
}
