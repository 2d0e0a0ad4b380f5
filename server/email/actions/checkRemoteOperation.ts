import type { ImapFlow } from 'imapflow'
import type { InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/email/actions/functions.ts'
import type { OperationResult } from '#common/email/actions/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { fetchAll } from '#server/email/actions/actOnMails.ts'
import { keepFolder } from '#server/email/actions/operateRemoteFolder.ts'
import { findAppended } from '#server/email/copies/findAppended.ts'
import { receiveMail } from '#server/email/receiving/jobs.ts'
import { inFolder } from '#server/email/shared/inFolder.ts'
import { withMailbox } from '#server/email/shared/withMailbox.ts'

/** Whether the copies are as they should be: read or unread, or no longer where they were. Of a copy nobody can tell. */
async function isDone(imap: ImapFlow, { kind, copies = [], seen }: RecordOf<'MailboxOperation'>) {
  if (kind === 'COPY_SOURCE' || kind === 'COPY_SUBMITTED') return undefined
  let left = 0
  for (const [, [first, ...others]] of groupBy(copies, ({ folderId }) => folderId))
    await inFolder(imap, first!.path, async uidValidity => {
      if (uidValidity !== first!.uidValidity) return
      const uids = [first!, ...others].map(({ uid }) => uid)
      const found = await fetchAll(imap, uids.join(), ({ uid }) => uids.includes(uid))
      left += found.filter(({ flags }) => kind.startsWith('MOVE') || !!flags?.has('\\Seen') !== seen).length
    })
  return !left
}

export async function checkRemoteOperation(
  { operation_id }: InputOf<typeof functions.checkRemoteOperation>,
  c: Changing,
  settings: Settings,
): Promise<OperationResult> {
  const operation = await c.get('MailboxOperation', operation_id)
  const { outcome: before, code, connectionId, kind } = operation
  if (before !== 'UNKNOWN' && before !== 'PENDING')
    return { operationId: operation_id, outcome: before, code: code ?? undefined }
  const place = { workspace: c.caller.workspace, connectionId }
  const found = await withMailbox(c, settings, place, async (imap, { revision }) => {
    if (kind === 'APPEND_SENT') return findAppended(c, imap, operation, { settings, connectionRevision: revision })
    if (kind === 'CREATE_FOLDER' || kind === 'RENAME_FOLDER')
      return !!(await keepFolder(c, imap, place, operation, revision))
    return isDone(imap, operation)
  })
  const outcome = found === undefined ? 'UNKNOWN' : found ? 'ACKNOWLEDGED' : 'REFUSED'
  await c.change(async c => {
    await c.asSystem.update('MailboxOperation', operation_id, { outcome, ...(found !== undefined && { code: null }) })
    await c.start(receiveMail, place)
  })
  return { operationId: operation_id, outcome }
}
