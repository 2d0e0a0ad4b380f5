import type { SendMailOptions } from 'nodemailer'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { OutgoingSubmissionState } from '#common/email/records.ts'
import type { openSmtp } from '#server/core/outside/mail.ts'

interface Submission {
  /** QUEUED: the mail server has not got it, and another time may do. */
  state: Extract<OutgoingSubmissionState, 'ACCEPTED' | 'PARTIAL' | 'REJECTED' | 'UNKNOWN' | 'QUEUED'>
  code?: EmailErrorCode
  /** What the mail server has said of the message, if it did not take it. */
  answer?: string
  /** Those whom the mail server does not take, with what it has said of each. */
  refused?: { address?: string; answer?: string }[]
}

interface SmtpProblem {
  code?: string
  responseCode?: number
  response?: string
  /** Of each recipient whom the mail server does not take. */
  rejectedErrors?: readonly { recipient?: string; response?: string }[]
}

/** In one line that can be stored: the mail server may say what it likes. */
const tidy = (answer?: string) => answer?.replace(/[\s\p{Cc}\p{Cs}]+/gu, ' ').slice(0, 500)

const refusalsIn = ({ rejectedErrors = [] }: Pick<SmtpProblem, 'rejectedErrors'>) =>
  rejectedErrors.map(({ recipient, response }) => ({ address: recipient, answer: tidy(response) }))

/** What a failure means for the message. `hasBegun`: the mail server may have got some or all of it. */
export function outcomeOf(problem: SmtpProblem, hasBegun: boolean): Submission {
  const { code, responseCode = 0, response } = problem
  // Many servers let nobody in for some minutes after too many logins, and say so: no other password is needed then.
  const isForNow = responseCode >= 400 && responseCode < 500
  if (code === 'EAUTH' && !isForNow) return { state: 'QUEUED', code: 'EMAIL_SENDING_REFUSED' }
  const refused = refusalsIn(problem)
  // What it says of one recipient is nothing that the others may read.
  const said = { refused, ...(!refused.length && { answer: tidy(response) }) }
  if (responseCode >= 500) return { state: 'REJECTED', ...said }
  if (responseCode >= 400 || !hasBegun) return { state: 'QUEUED', code: 'EMAIL_SENDING_UNAVAILABLE', ...said }
  return { state: 'UNKNOWN' }
}

interface Message {
  from: string
  to: string[]
  raw: Buffer
  /** By which it is signed on its way. */
  dkim?: SendMailOptions['dkim']
}

/** A mail server that says a word now and then would otherwise keep the place of others. */
const MOST_MS = 5 * 60_000

/** Hands a message over to its mail server. It never throws: whatever happens says something about the message. */
export async function submitMessage(
  open: (onMessage: () => void) => Promise<Pick<Awaited<ReturnType<typeof openSmtp>>, 'sendMail' | 'close'>>,
  { from, to, raw, dkim }: Message,
): Promise<Submission> {
  let hasBegun = false
  try {
    const server = await open(() => {
      hasBegun = true
    })
    try {
      const signal = AbortSignal.timeout(MOST_MS)
      const refused = refusalsIn(await server.sendMail({ envelope: { from, to }, raw, dkim, signal }))
      return { state: refused.length ? 'PARTIAL' : 'ACCEPTED', refused }
    } finally {
      server.close()
    }
  } catch (error) {
    return outcomeOf(Object(error) as SmtpProblem, hasBegun)
  }
}
