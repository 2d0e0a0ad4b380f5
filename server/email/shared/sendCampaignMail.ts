import type { SendMailOptions } from 'nodemailer'
import type { RecordOf } from '#common/core/records.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { SendingPurpose } from '#common/email/records.ts'
import { sendingProblemOf } from '#common/email/setup/sendingProblemOf.ts'
import type { Call, Reading } from '#server/core/feature.ts'
import { fewForEach } from '#server/core/jobs/fewAtOnce.ts'
import { openSmtp } from '#server/core/outside/mail.ts'
import { report } from '#server/core/report.ts'
import type { Settings } from '#server/core/settings.ts'
import { readCampaignRoom, sendHosted } from '#server/email/hosting/sendHosted.ts'
import { hasTurned, noteSending } from '#server/email/outgoing/noteSending.ts'
import { submitMessage } from '#server/email/outgoing/submitMessage.ts'
import { emailCodeOf } from '#server/email/shared/errors.ts'
import { type MailboxPlace, readMailboxKey } from '#server/email/shared/withMailbox.ts'
import { writeRaw } from '#server/email/shared/writeRaw.ts'

export interface CampaignMail extends SendMailOptions {
  messageId: string
  from: { name: string; address: string }
  to: { name: string; address: string }
}

export interface MailOutcome {
  /** QUEUED: it has surely not left, and can leave later. */
  state: 'ACCEPTED' | 'REJECTED' | 'UNKNOWN' | 'QUEUED'
  code?: EmailErrorCode
  /** What the mail server has said. */
  answer?: string
  /** That is about the reader alone: others can be written to. */
  isAboutReader?: boolean
}

/** So long mails leave by what is known of their mailbox. */
const SEEN_MS = 5000

/** From where a batch of mails leaves. While that goes on, it is looked at again every few seconds, once for all of them. */
export interface SeenMailbox extends MailboxPlace {
  purpose: SendingPurpose
  mailbox: RecordOf<'MailboxConnection'> | Promise<RecordOf<'MailboxConnection'>>
  until: number
}
/** For a mailbox that was just read. */
export const seeMailbox = (
  workspace: string,
  mailbox: RecordOf<'MailboxConnection'>,
  purpose: SendingPurpose,
): SeenMailbox => ({ workspace, connectionId: mailbox.id, purpose, mailbox, until: Date.now() + SEEN_MS })

function lookAt(seen: SeenMailbox, work: Pick<Call, 'change'>) {
  if (seen.until < Date.now()) {
    seen.until = Date.now() + SEEN_MS
    seen.mailbox = work.change(c => c.systemIn(seen.workspace).get('MailboxConnection', seen.connectionId))
  }
  return seen.mailbox
}

/** Mail servers let nobody in with more connections at once than some programs have. */
const inTurn = fewForEach(5)

const MINUTE = 60_000
/** An open connection to a mail server, which waits some seconds for the next mail. */
interface Line {
  server: Awaited<ReturnType<typeof openSmtp>>
  onMessage: () => void
  rest?: NodeJS.Timeout
}
interface Mailbox {
  opened: ReturnType<typeof readMailboxKey>
  free: Line[]
  until: number
}
/** A mail server is not asked to let us in for each of thousands of mails, until somebody changes the mailbox. */
const known = new Map<string, Mailbox>()

function openMailbox(work: Pick<Call, 'change'>, settings: Settings, place: MailboxPlace, revision: number) {
  const name = `${place.connectionId} ${revision}`
  const before = known.get(name)
  if (before && before.until > Date.now()) return before
  const opened = readMailboxKey(work, settings, place, 'smtp')
  for (const [each, { until }] of known) if (until < Date.now()) known.delete(each)
  const mailbox: Mailbox = { opened, free: [], until: Date.now() + MINUTE }
  known.set(name, mailbox)
  opened.catch(() => known.delete(name))
  return mailbox
}

async function openLine(settings: Settings, { opened }: Mailbox) {
  const { connection, key } = await opened
  const line: Partial<Line> = {}
  const server = await openSmtp(settings, connection.endpoints!.smtp, key, () => line.onMessage?.(), true)
  return Object.assign(line, { server, onMessage: () => {} })
}

function restLine(line: Line, { free }: Mailbox) {
  free.push(line)
  line.rest = setTimeout(() => {
    free.splice(free.indexOf(line), 1)
    line.server.close()
  }, 5000).unref()
}

/** Hands a mail over by a connection that is open already, if there is one. */
async function submit(settings: Settings, mailbox: Mailbox, message: { from: string; to: string[]; raw: Buffer }) {
  let line = mailbox.free.pop()
  clearTimeout(line?.rest)
  let hasBegun = false
  const submission = await submitMessage(async onMessage => {
    line ??= await openLine(settings, mailbox)
    const { server } = line
    line.onMessage = () => {
      hasBegun = true
      onMessage()
    }
    return { sendMail: mail => server.sendMail(mail), close: () => {} }
  }, message)
  const isFine = submission.state === 'ACCEPTED' || (submission.state === 'REJECTED' && !!submission.refused?.length)
  if (line && isFine) restLine(line, mailbox)
  else line?.server.close()
  return { ...submission, hasBegun }
}

async function send(
  work: Pick<Call, 'change'>,
  settings: Settings,
  from: SeenMailbox,
  mail: CampaignMail,
): Promise<MailOutcome> {
  const raw = await writeRaw(mail)
  const seen = await lookAt(from, work)
  const problem = sendingProblemOf(seen, from.purpose)
  if (problem) return { state: 'QUEUED', code: problem }
  const mailbox = openMailbox(work, settings, from, seen.revision)
  const { connection } = await mailbox.opened
  const message = { from: mail.from.address, to: [mail.to.address], raw }
  const submission =
    connection.provider === 'HOSTED'
      ? { ...(await sendHosted(work, settings, from, { ...message, isCampaign: true })), hasBegun: true }
      : await submit(settings, mailbox, message)
  const { code, refused = [] } = submission
  if (code === 'EMAIL_SENDING_REFUSED') mailbox.until = 0 // the provider may let us in again
  const state = submission.state === 'PARTIAL' ? 'REJECTED' : submission.state
  const isAboutReader = refused.length > 0
  const answer = refused[0]?.answer ?? submission.answer
  // It does not even let us say whom a mail is for: that is about the mailbox.
  if (state === 'REJECTED' && !isAboutReader && !submission.hasBegun)
    return { state: 'QUEUED', code: 'EMAIL_SENDING_REFUSED', answer }
  return { state, code, answer, isAboutReader }
}

/**
 * Sends one mail of many from a mailbox. It stands in no list there, and is kept as no file: whoever sends thousands of them notes
 * what became of each. It never throws.
 */
export const sendCampaignMail = (...[work, settings, from, mail]: Parameters<typeof send>): Promise<MailOutcome> =>
  inTurn(from.connectionId, async () => {
    const outcome = await send(work, settings, from, mail).catch((error: unknown): MailOutcome => {
      // That was before a mail server could have it.
      const code = emailCodeOf(error)
      if (!code) report('A mail of a campaign could not be prepared for sending:', error)
      return { state: 'QUEUED', code: code ?? 'EMAIL_SENDING_UNAVAILABLE' }
    })
    try {
      if (hasTurned(await from.mailbox, outcome)) await work.change(c => noteSending(c, from, outcome))
    } catch (error) {
      report('Nobody could be told whether a mailbox can send:', error)
    }
    return outcome
  })

/** To how many people a campaign can still write today from a mailbox. Only those that are hosted here have such a limit. */
export const readCampaignLimit = async (c: Pick<Reading, 'queries'>, mailbox: RecordOf<'MailboxConnection'>) =>
  mailbox.provider === 'HOSTED' ? readCampaignRoom(c, mailbox.id) : Infinity
