import { randomUUID } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { resolve } from 'node:path'
import { Readable } from 'node:stream'
import { hasPermission } from '#common/access/permissions.ts'
import { isOutdated } from '#common/core/isOutdated.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type * as functions from '#common/email/outgoing/functions.ts'
import type { OutgoingRecipient } from '#common/email/records.ts'
import { sendingProblemOf } from '#common/email/setup/sendingProblemOf.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { addressOf, storeFile } from '#server/core/files/files.ts'
import { pathOfFile } from '#server/core/files/openStoredFile.ts'
import { receiveFile } from '#server/core/files/receiveFile.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { openSmtp } from '#server/core/outside/mail.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import { report } from '#server/core/report.ts'
import { writeMessage } from '#server/email/compose/writeMessage.ts'
import { sendHosted } from '#server/email/hosting/sendHosted.ts'
import { asDraft } from '#server/email/outgoing/asDraft.ts'
import { emailBegun } from '#server/email/outgoing/errors.ts'
import { hasTurned, isRefusal, noteSending } from '#server/email/outgoing/noteSending.ts'
import { submitMessage } from '#server/email/outgoing/submitMessage.ts'
import { tellOfOutgoing } from '#server/email/outgoing/tellOfOutgoing.ts'
import { emailCodeOf } from '#server/email/shared/errors.ts'
import { mayWriteFrom } from '#server/email/shared/mayWriteFrom.ts'
import { checkAnswered, checkRecipients } from '#server/email/shared/recordRecipients.ts'
import { threadIdOf } from '#server/email/shared/threadIdOf.ts'
import { usersOfMailbox } from '#server/email/shared/usersOfMailbox.ts'
import { readMailboxKey } from '#server/email/shared/withMailbox.ts'
import { writeRaw } from '#server/email/shared/writeRaw.ts'

interface Sending {
  workspace: string
  /** Who has written it. */
  account: string
  id: string
  /** When it is tried again. */
  at?: string
}
type Outgoing = RecordOf<'OutgoingEmail'>

/** Sends a message whose time has come. */
export const sendOutgoing = job<Sending>('sendOutgoingEmail', {
  again: 'at',
  mostAtOnce: 20,
  isOfPeople: true,
  leaves: true,
})

const HOUR_MS = 3_600_000
const DAY_MS = 24 * HOUR_MS
/** After a failure it is tried again, at first soon. */
const pauseAfter = (waitedMs: number) => Math.min(HOUR_MS, Math.max(60_000, waitedMs))
/** As a mail may have with its attachments, which grow by a third on their way. */
const MOST_MEGABYTES = 70

/** Whether whoever has written an email may still send it from its mailbox. */
export async function maySend(
  c: Changing,
  { workspace, account }: Sending,
  { connectionId }: Pick<Outgoing, 'connectionId'>,
) {
  const author = await inNameOf(c, account, workspace)
  if (!author || !hasPermission(author.caller.permissions, 'email.send')) return false
  return (await author.list('MailboxConnection', { query: { id: connectionId } })).length > 0
}

/**
 * Whoever has left the mailbox since, or the workspace, sends nothing from it any more. Those who go on answering there may wait for it,
 * and hear of that. Answers whether it is held back.
 */
export async function holdBack(c: Changing, sending: Sending, email: Pick<Outgoing, 'connectionId'>) {
  const { workspace, account } = sending
  if (await maySend(c, sending, email)) return false
  const mailbox = await c.systemIn(workspace).get('MailboxConnection', email.connectionId)
  const users = usersOfMailbox(mailbox, await listMembers(c.queries, workspace))
  const readers = [account, ...users.map(({ id }) => id)]
  await end(c, sending, { state: 'BLOCKED', code: 'EMAIL_WRITER_LEFT' }, readers)
  return true
}

/** Since it was written, a customer may have said that they want no such mail. */
async function findUnwanted(
  c: Changing,
  { workspace, account }: Sending,
  { about, recipients, threadId }: Outgoing,
  blind: OutgoingRecipient[],
): Promise<EmailErrorCode | undefined> {
  const author = await inNameOf(c, account, workspace)
  if (!author) return
  const people = [...recipients, ...blind]
  try {
    await (about ? checkRecipients(people, about, author) : checkAnswered(people, threadId, author))
  } catch (error) {
    if (error instanceof Refusal) return 'EMAIL_RECIPIENT_INELIGIBLE'
    throw error
  }
}

function tryAgain(c: Changing, sending: Sending, pauseMs: number) {
  const after = new Date(Date.now() + pauseMs)
  return c.start(sendOutgoing, { ...sending, at: after.toISOString() }, { after })
}

/** Takes the message for itself, or answers nothing where there is nothing to send. */
async function begin(c: Changing, { workspace, account, id, at }: Sending) {
  const system = c.systemIn(workspace)
  const [email] = await system.list('OutgoingEmail', { query: { id } })
  if (!email) return
  // Whoever began to send it has never said how that ended.
  if (email.state === 'SENDING') {
    await end(c, { workspace, account, id }, { state: 'UNKNOWN', code: null })
    return
  }
  // No job begins before its time, and by the clock of this server that may not have come yet.
  if (email.state !== 'QUEUED' || (await holdBack(c, { workspace, account, id }, email))) return
  if (isOutdated(at ?? email.notBefore)) {
    await end(c, { workspace, account, id }, { state: 'BLOCKED', code: 'EMAIL_OUTDATED' })
    return
  }
  const mailbox = await system.get('MailboxConnection', email.connectionId)
  const [blind] = await c.systemIn(workspace, account).list('OutgoingBlindCopies', { query: { outgoingId: id } })
  const isOpen = await mayWriteFrom(system, mailbox, email.fromAddress)
  const code =
    sendingProblemOf(mailbox) ??
    (isOpen ? undefined : 'EMAIL_ALIAS_ENDED') ??
    (await findUnwanted(c, { workspace, account, id }, email, blind?.recipients ?? []))
  if (code) {
    await end(c, { workspace, account, id }, { state: 'BLOCKED', code })
    return
  }
  const domain = email.fromAddress.split('@').at(-1)
  const messageId = email.messageId ?? `<${randomUUID()}@${domain}>`
  const threadId = email.threadId ?? threadIdOf(email.connectionId, { messageId })
  return {
    email: await system.update('OutgoingEmail', id, ({ state }) => {
      if (state !== 'QUEUED') throw emailBegun() // somebody has just taken it back
      return { state: 'SENDING' as const, messageId, threadId }
    }),
    blind: blind?.recipients ?? [],
    mailbox,
  }
}

const titles = {
  REJECTED: 'An email was not sent',
  NOT_SUBMITTED: 'An email was not sent',
  BLOCKED: 'An email was not sent',
  UNKNOWN: 'An email may not have been sent',
  PARTIAL: 'An email did not reach all its recipients',
} as const

/** Notes what has become of a message. Whoever has written it hears of what they would otherwise not see. */
async function end(
  c: Changing,
  { workspace, account, id }: Sending,
  result: Patch<'OutgoingEmail'> & Pick<Outgoing, 'state'>,
  readers = [account],
  /** Those who alone have not got it. */
  missed: readonly string[] = [],
) {
  const { state, code } = result
  const before = await c.systemIn(workspace).get('OutgoingEmail', id)
  const email = await c.systemIn(workspace).update('OutgoingEmail', id, result)
  const drafts = c.systemIn(workspace, account)
  const [draft] = email.draftId ? await drafts.list('EmailDraft', { query: { id: email.draftId } }) : []
  // What somebody has not got can be changed and sent again, to them alone.
  const isBack = state === 'REJECTED' || state === 'NOT_SUBMITTED' || missed.length > 0
  if (draft && isBack)
    await drafts.update('EmailDraft', draft.id, written => ({
      ...asDraft(written),
      ...(missed.length && {
        recipients: written.recipients.filter(({ address }) => missed.includes(address)),
        in_place_of: null, // that has been done, whatever becomes of this
      }),
    }))
  else if (draft && state !== 'BLOCKED' && state !== 'QUEUED') await drafts.remove('EmailDraft', draft.id)
  const isShutOut = state === 'QUEUED' && isRefusal(code) && before.code !== code
  if (!isShutOut && !(state in titles)) return
  const title = isShutOut
    ? 'An email waits, as its mail server refuses the password'
    : titles[state as keyof typeof titles]
  await tellOfOutgoing(c, email, title, readers)
}

export function serveSending(f: Registry<typeof functions>) {
  const { settings } = f
  const folder = resolve(settings.DATA_DIR, 'files')

  /** The exact message, which is kept: another attempt sends the same. */
  async function prepare({ change }: Working, { workspace, account, id }: Sending, email: Outgoing) {
    if (email.file) return readFile(pathOfFile(settings.DATA_DIR, email.file)!)
    const getReceived = (sourceId: string) => change(c => c.systemIn(workspace).get('RetrievedMessage', sourceId))
    const raw = await writeRaw(await writeMessage(email, { dataFolder: settings.DATA_DIR, getReceived }))
    const stored = await receiveFile(folder, Readable.from([raw]), 'message/rfc822', MOST_MEGABYTES)
    await change(async c => {
      await storeFile(c.queries, { ...stored, account, name: `${id}.eml`, isOpen: false })
      await c.systemIn(workspace).update('OutgoingEmail', id, { file: addressOf(stored.key) })
    })
    return raw
  }

  async function send(sending: Sending, working: Working) {
    const { change } = working
    const begun = await change(c => begin(c, sending)).catch((error: unknown) => {
      if (!(error instanceof Refusal && error.code === emailBegun().code)) throw error
    })
    if (!begun) return
    const { email, blind, mailbox } = begun
    const place = { workspace: sending.workspace, connectionId: email.connectionId }
    const everybody = [...email.recipients, ...blind]
    let result: Awaited<ReturnType<typeof submitMessage>>
    try {
      const raw = await prepare(working, sending, email)
      const message = { from: email.fromAddress, to: everybody.map(({ address }) => address), raw }
      const { connection, key } = await readMailboxKey(working, settings, place, 'smtp')
      result =
        connection.provider === 'HOSTED'
          ? await sendHosted(working, settings, place, message)
          : await submitMessage(onMessage => openSmtp(settings, connection.endpoints!.smtp, key, onMessage), message)
    } catch (error) {
      // Nothing has left yet: a file may be gone, or the provider does not let us in.
      report('An email could not be prepared for sending:', error)
      result = { state: 'QUEUED', code: emailCodeOf(error) }
    }
    await change(async c => {
      if (hasTurned(mailbox, result)) await noteSending(c, place, result, sending.account)
      await keep(c, sending, { email, blind, result })
    })
  }
  /** What may have left is never sent again, and all else later. */
  const giveUp = (sending: Sending, { change, cause }: Working) =>
    change(async c => {
      const [email] = await c.systemIn(sending.workspace).list('OutgoingEmail', { query: { id: sending.id } })
      const isWaiting = email?.state === 'QUEUED'
      if (email?.state === 'SENDING' || (isWaiting && cause?.isFromBackup))
        await end(c, sending, { state: 'UNKNOWN', code: null })
      else if (isWaiting) await tryAgain(c, sending, HOUR_MS)
    })
  f.job(sendOutgoing, send, giveUp)

  async function keep(
    c: Changing,
    sending: Sending,
    sent: { email: Outgoing; blind: OutgoingRecipient[]; result: Awaited<ReturnType<typeof submitMessage>> },
  ) {
    const { email, blind, result } = sent
    const { code = null, refused = [] } = result
    const waitingSince = result.state === 'QUEUED' ? (email.waitingSince ?? new Date().toISOString()) : null
    const waited = waitingSince ? Date.now() - Date.parse(waitingSince) : 0
    const state = waited > DAY_MS ? 'NOT_SUBMITTED' : result.state
    const withOutcome = (people: OutgoingRecipient[]) =>
      people.map(person => {
        const refusal = refused.find(({ address }) => address === person.address)
        const answer = refusal?.answer ?? result.answer
        const others = state === 'UNKNOWN' ? 'NOT_OBSERVED' : state === 'PARTIAL' ? 'ACCEPTED' : state
        const outcome = refusal && state === 'PARTIAL' ? 'REJECTED' : others
        return { ...person, submission: { state: outcome, ...(answer && { answer }) } } satisfies OutgoingRecipient
      })
    await end(
      c,
      sending,
      { state, code, waitingSince, recipients: withOutcome(email.recipients) },
      undefined,
      state === 'PARTIAL' ? refused.flatMap(({ address }) => address ?? []) : [],
    )
    if (state === 'QUEUED') await tryAgain(c, sending, pauseAfter(waited))
    const own = c.systemIn(sending.workspace, sending.account)
    const [kept] = blind.length ? await own.list('OutgoingBlindCopies', { query: { outgoingId: email.id } }) : []
    if (kept) await own.update('OutgoingBlindCopies', kept.id, { recipients: withOutcome(blind) })
  }
}
