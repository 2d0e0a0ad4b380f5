import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ActionState, QuarantinePage, WaitingMail } from '#common/email/policies/functions.ts'
import type * as functions from '#common/email/policies/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { takeOwnMailbox } from '#server/email/policies/ownMailbox.ts'

function toWaiting(mail: RecordOf<'QuarantinedMail'>): WaitingMail {
  const { id, subject, sender, size, restricted, reason, taughtAs, created_date, updated_date } = mail
  const unless = (isDone: boolean): ActionState =>
    restricted ? 'UNAVAILABLE' : isDone ? 'ORIGINAL_EXISTS' : 'AVAILABLE'
  return {
    id,
    hash: updated_date,
    subject,
    sender,
    createdAt: created_date,
    bytes: size,
    reason,
    restricted,
    actions: {
      QUARANTINE_RELEASE: unless(false),
      QUARANTINE_DISCARD: 'AVAILABLE',
      QUARANTINE_SPAM: unless(taughtAs === 'SPAM'),
      QUARANTINE_HAM: unless(taughtAs === 'WANTED'),
    },
  }
}

/** What waits in front of a mailbox, the newest first. */
export async function listQuarantine(
  { connection_id: connectionId, after }: InputOf<typeof functions.listQuarantine>,
  c: Reading,
): Promise<QuarantinePage> {
  await takeOwnMailbox(c, connectionId)
  const { rows, next } = await c.asSystem.page('QuarantinedMail', {
    query: { connectionId },
    sort: '-created_date',
    projection: 'row',
    after,
    limit: 50,
  })
  return { observedAt: new Date().toISOString(), items: rows.map(toWaiting), nextCursor: next }
}
