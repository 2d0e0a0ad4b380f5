import { takesMail } from '#common/email/actions/folderActions.ts'
import type { OperationResult } from '#common/email/actions/functions.ts'
import type { SubmittedAction } from '#common/email/copies/functions.ts'
import type { SubmittedLocation } from '#common/email/records.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { actOnMails, type Observed } from '#server/email/actions/actOnMails.ts'
import { copiesAt, copyOf, readOriginal } from '#server/email/copies/copiesOf.ts'
import { copyExists } from '#server/email/copies/errors.ts'
import { receiveMail } from '#server/email/receiving/jobs.ts'
import { identityOf } from '#server/email/receiving/storeMails.ts'
import { emailCodeOf, emailRefusal } from '#server/email/shared/errors.ts'
import { withMailbox } from '#server/email/shared/withMailbox.ts'

const acts = {
  COPY_SUBMITTED: 'COPY_SOURCE',
  MOVE_SUBMITTED: 'MOVE_SOURCE',
  SET_SUBMITTED_SEEN: 'SET_SEEN',
} as const

/** Notes what is about to be done. */
async function begin({ outgoing_id, location_id, kind, seen, folder_id }: SubmittedAction, c: Changing) {
  const email = await c.get('OutgoingEmail', outgoing_id)
  const copy = copyOf(email, location_id)
  const { connectionId, copies } = email
  if (kind === 'SET_SUBMITTED_SEEN' ? seen === undefined : !folder_id)
    throw wrongInput('This says not what is to be done.')
  const ids = [copy.folderId, folder_id ?? []].flat()
  const folders = await c.list('MailFolder', { query: { connectionId, id: ids }, limit: ids.length })
  const from = folders.find(({ id }) => id === copy.folderId)
  const target = folders.find(({ id }) => id === folder_id)
  if (!from || from.remotePathRetired || (folder_id && !(target && takesMail(target))))
    throw emailRefusal('EMAIL_FOLDER_GONE')
  if (target && copies?.some(({ folderId }) => folderId === folder_id)) throw copyExists(target.name)
  const { uidValidity, uid } = copy
  const operated = { sourceId: copy.id, folderId: from.id, path: from.path, uidValidity, uid }
  const operation = await c.asSystem.create('MailboxOperation', {
    connectionId,
    kind,
    outcome: 'PENDING',
    copies: [operated],
    path: target?.path ?? null,
    seen: seen ?? null,
    outgoingId: outgoing_id,
  })
  return { email, operated, target, operation }
}

/** Where the copy lies after that, and the new one beside it. */
function withObserved(
  copies: SubmittedLocation[],
  { copy, found, hasLeft }: Observed,
  target: { id: string; path: string } | undefined,
) {
  const before = copies.find(({ id }) => id === copy.sourceId)
  if (!before) return copies
  const others = hasLeft ? copies.filter(each => each !== before) : copies
  if (!found) return others
  const after = { ...before, uid: found.uid, uidValidity: found.uidValidity, seen: !!found.flags?.has('\\Seen') }
  if (!target) return others.map(each => (each === before ? after : each))
  return [...others, { ...after, id: crypto.randomUUID(), folderId: target.id, path: target.path }]
}

/** Does one thing to one copy of a sent mail. The mail itself is not sent again. */
export async function operateSubmittedLocation(
  asked: SubmittedAction,
  c: Changing,
  settings: Settings,
): Promise<OperationResult> {
  const { email, operated, target, operation } = await c.change(c => begin(asked, c))
  const place = { workspace: c.caller.workspace, connectionId: email.connectionId }
  let hasBegun = false
  let problem: unknown
  const observed = await readOriginal(settings, email)
    .then(raw => {
      const headers = raw.subarray(0, raw.indexOf('\r\n\r\n') + 4)
      const identity = identityOf({ headers, size: raw.length, seq: 0, uid: 0 })
      return withMailbox(c, settings, place, imap =>
        actOnMails(imap, {
          kind: acts[asked.kind],
          seen: asked.seen,
          copies: [operated],
          target: target?.path,
          identityOf: () => identity,
          begin: () => {
            hasBegun = true
          },
        }),
      )
    })
    .catch((error: unknown) => void (problem = error))
  const [result] = observed ?? []
  const outcome = result?.isDone ? 'ACKNOWLEDGED' : problem && hasBegun ? 'UNKNOWN' : 'REFUSED'
  const code =
    outcome === 'ACKNOWLEDGED'
      ? undefined
      : outcome === 'UNKNOWN'
        ? 'EMAIL_ACTION_UNKNOWN'
        : (emailCodeOf(problem) ?? 'EMAIL_MESSAGE_MOVED')
  await c.change(async c => {
    await c.asSystem.update('MailboxOperation', operation.id, { outcome, code })
    if (!result) return
    await c.asSystem.update('OutgoingEmail', email.id, ({ copies = [] }) =>
      copiesAt(withObserved(copies, result, target)),
    )
    await c.start(receiveMail, place)
  })
  if (problem && !hasBegun) throw problem
  return { operationId: operation.id, outcome, code }
}
