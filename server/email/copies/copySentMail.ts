import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { takesMail } from '#common/email/actions/folderActions.ts'
import type { OperationResult } from '#common/email/actions/functions.ts'
import type * as functions from '#common/email/copies/functions.ts'
import { hasOriginal } from '#common/email/copies/hasOriginal.ts'
import type { SubmittedLocation } from '#common/email/records.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { copiesAt, readOriginal } from '#server/email/copies/copiesOf.ts'
import { copyExists, tooManyCopies } from '#server/email/copies/errors.ts'
import { findOriginal } from '#server/email/copies/findOriginal.ts'
import { receiveMail } from '#server/email/receiving/jobs.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'
import { tryOperation } from '#server/email/shared/tryOperation.ts'
import { withMailbox } from '#server/email/shared/withMailbox.ts'

const MOST_COPIES = 50

/** Notes what is about to be done. */
async function begin({ outgoing_id, folder_id }: InputOf<typeof functions.copySentMail>, c: Changing) {
  const email = await c.get('OutgoingEmail', outgoing_id)
  const [folder] = await c.list('MailFolder', { query: { connectionId: email.connectionId, id: folder_id }, limit: 1 })
  if (!folder || !takesMail(folder)) throw emailRefusal('EMAIL_FOLDER_GONE')
  if (!hasOriginal(email)) throw emailRefusal('EMAIL_ACTION_REFUSED')
  const { copies = [], connectionId } = email
  if (copies.some(({ folderId }) => folderId === folder_id)) throw copyExists(folder.name)
  if (copies.length >= MOST_COPIES) throw tooManyCopies()
  const operation = await c.asSystem.create('MailboxOperation', {
    connectionId,
    kind: 'APPEND_SENT',
    outcome: 'PENDING',
    path: folder.path,
    outgoingId: outgoing_id,
  })
  return { email, folder, operation }
}

interface Found extends Pick<SubmittedLocation, 'uid' | 'uidValidity' | 'connectionRevision'> {
  /** Whether the very bytes that were sent are there. */
  isOriginal: boolean
}

/** Notes where a new copy of a sent mail lies. */
export const keepCopy = (
  c: Changing,
  outgoingId: string,
  { id: folderId, path }: Pick<RecordOf<'MailFolder'>, 'id' | 'path'>,
  { uid, uidValidity, connectionRevision, isOriginal }: Found,
) =>
  c.asSystem.update('OutgoingEmail', outgoingId, ({ copies = [] }) => {
    const presence = isOriginal ? 'PRESENT' : 'UNOBSERVED'
    const copy = { id: crypto.randomUUID(), folderId, path, uid, uidValidity, presence, seen: true, connectionRevision }
    return copiesAt([...copies, copy as SubmittedLocation])
  })

/** Puts a copy of a sent mail, byte for byte, into a folder of the mail server. */
export async function copySentMail(
  input: InputOf<typeof functions.copySentMail>,
  c: Changing,
  settings: Settings,
): Promise<OperationResult> {
  const { email, folder, operation } = await c.change(c => begin(input, c))
  const place = { workspace: c.caller.workspace, connectionId: email.connectionId }
  const { messageId, notBefore } = email
  const {
    result: copy,
    outcome,
    code,
    problem,
  } = await tryOperation(async ask => {
    const raw = await readOriginal(settings, email)
    return withMailbox(c, settings, place, async (imap, { revision }) => {
      const answer = await ask(() => imap.append(folder.path, raw, ['\\Seen'], new Date(notBefore)))
      const { uid, uidValidity } = answer || {}
      const put = uid && uidValidity ? { uid, uidValidity: String(uidValidity) } : undefined
      const found = await findOriginal(imap, folder.path, { raw, messageId, ...put }).catch(() => undefined)
      // Some servers change a mail a little, and are right to say that they have it.
      return { at: found ?? put, isOriginal: !!found, connectionRevision: revision }
    })
  })
  await c.change(async c => {
    await c.asSystem.update('MailboxOperation', operation.id, { outcome, code })
    if (!copy?.at) return
    await keepCopy(c, email.id, folder, { ...copy.at, ...copy })
    await c.start(receiveMail, { ...place, path: folder.path })
  })
  if (outcome === 'REFUSED') throw problem
  return { operationId: operation.id, outcome, code }
}
