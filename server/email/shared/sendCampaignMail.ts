import type { SendMailOptions } from 'nodemailer'
import type { RecordOf } from '#common/core/records.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { Call, Reading } from '#server/core/feature.ts'
import { fewForEach } from '#server/core/jobs/fewAtOnce.ts'
import { openSmtp } from '#server/core/outside/mail.ts'
import type { Settings } from '#server/core/settings.ts'
import { readCampaignRoom, sendHosted } from '#server/email/hosting/sendHosted.ts'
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

/** Mail servers let nobody in with more connections at once than some programs have. */
const inTurn = fewForEach(5)

const MINUTE = 60_000
type Opened = ReturnType<typeof readMailboxKey>
/** A provider is not asked to let us in for each of thousands of mails. */
const known = new Map<string, { opened: Opened; until: number }>()

function openMailbox(work: Pick<Call, 'change'>, settings: Settings, place: MailboxPlace) {
  const before = known.get(place.connectionId)
  if (before && before.until > Date.now()) return before.opened
  const opened = readMailboxKey(work, settings, place, 'smtp')
  for (const [id, { until }] of known) if (until < Date.now()) known.delete(id)
  known.set(place.connectionId, { opened, until: Date.now() + MINUTE })
  opened.catch(() => known.delete(place.connectionId))
  return opened
}

/**
 * Sends one mail of many from a mailbox. It stands in no list there, and is kept as no file: whoever sends thousands of them notes
 * what became of each.
 */
export const sendCampaignMail = (
  work: Pick<Call, 'change'>,
  settings: Settings,
  place: MailboxPlace,
  mail: CampaignMail,
): Promise<MailOutcome> =>
  inTurn(place.connectionId, async () => {
    const raw = await writeRaw(mail)
    const opened = await openMailbox(work, settings, place).catch((error: unknown) => {
      const code = emailCodeOf(error)
      if (!code) throw error
      return code
    })
    if (typeof opened === 'string') return { state: 'QUEUED', code: opened }
    const { connection, key } = opened
    const message = { from: mail.from.address, to: [mail.to.address], raw }
    let hasBegun = false
    const submission =
      connection.provider === 'HOSTED'
        ? await sendHosted(work, settings, place, { ...message, isCampaign: true })
        : await submitMessage(
            onMessage =>
              openSmtp(settings, connection.endpoints!.smtp, key, () => {
                hasBegun = true
                onMessage()
              }),
            message,
          )
    const { code, refused = [] } = submission
    if (code === 'EMAIL_SENDING_REFUSED') known.delete(place.connectionId) // somebody may enter another password
    const state = submission.state === 'PARTIAL' ? 'REJECTED' : submission.state
    const isAboutReader = refused.length > 0
    const answer = refused[0]?.answer ?? submission.answer
    // It does not even let us say whom a mail is for: that is about the mailbox.
    if (state === 'REJECTED' && !isAboutReader && !hasBegun && connection.provider !== 'HOSTED')
      return { state: 'QUEUED', code: 'EMAIL_SENDING_REFUSED', answer }
    return { state, code, answer, isAboutReader }
  })

/** To how many people a campaign can still write today from a mailbox. Only those that are hosted here have such a limit. */
export const readCampaignLimit = async (c: Pick<Reading, 'queries'>, mailbox: RecordOf<'MailboxConnection'>) =>
  mailbox.provider === 'HOSTED' ? readCampaignRoom(c, mailbox.id) : Infinity
