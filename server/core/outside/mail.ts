import { isIP } from 'node:net'
import type { SendMailOptions, Transporter } from 'nodemailer'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'
import { findPublicAddress } from '#server/core/outside/publicAddresses.ts'
import { writeMessage } from '#server/core/outside/writeMessage.ts'
import type { Settings } from '#server/core/settings.ts'

interface Link {
  label: string
  address: string
}

export interface Mail {
  to: string
  /** In whose name it comes, from our own address. */
  sender?: string
  language: 'en' | 'fa' | 'tr'
  subject: string
  text: string
  /** What the person is to open, and what its button says. */
  link?: Link
  /** More that can be opened, one below the other, such as numbers with what they count. */
  lines?: Link[]
  /** Where whoever gets such mails again and again puts an end to them. */
  ending?: Link
  /** Comes with it, such as an event for their calendar. */
  file?: { name: string; type: string; content: string }
}

const linkTo = ({ label, address }: Link, style: string) =>
  `<a href="${escapeHtml(address)}" style="${style}">${escapeHtml(label)}</a>`

const toHtml = ({ language, text, link, lines = [], ending }: Mail) => `<!doctype html>
<html lang="${language}" dir="${language === 'fa' ? 'rtl' : 'ltr'}">
<body style="margin: 0; padding: 32px 16px; background: #f5f6f7; font: 16px/1.6 system-ui, sans-serif; color: #15171a">
<div style="max-width: 480px; margin: auto; padding: 32px; background: #fff; border-radius: 10px">
<p style="margin: 0 0 24px">${escapeHtml(text).replaceAll('\n', '<br>')}</p>
${lines.map(line => `<p style="margin: 0 0 12px">${linkTo(line, 'color: #15171a')}</p>`).join('\n')}
${link ? linkTo(link, 'display: inline-block; padding: 10px 20px; border-radius: 8px; background: #ff745c; color: #15171a; font-weight: 600; text-decoration: none') : ''}
${ending ? `<p style="margin: 32px 0 0; font-size: 13px">${linkTo(ending, 'color: #5d6169')}</p>` : ''}
</div></body></html>`

const compose = (mail: Mail) => ({
  to: mail.to,
  subject: mail.subject,
  text: [
    mail.text,
    mail.lines?.map(({ label, address }) => `${label}\n${address}`).join('\n\n'),
    mail.link?.address,
    mail.ending && `${mail.ending.label}\n${mail.ending.address}`,
  ]
    .filter(Boolean)
    .join('\n\n'),
  html: toHtml(mail),
  // Whoever is away answers it with nothing, and it is nobody's question where it comes into a mailbox of ours.
  headers: { 'Auto-Submitted': 'auto-generated' },
  ...(mail.ending && { list: { unsubscribe: mail.ending.address } }),
  attachments: mail.file && [{ filename: mail.file.name, contentType: mail.file.type, content: mail.file.content }],
})

/**
 * What we write ourselves is short, and a server that says a little now and then would keep us for ever: it gets so many `ms`. None may be
 * silent for longer than `silence`, unless it looks through what somebody has written.
 */
export const mailPatience = { ms: 30_000, silence: 20_000 }

const limits = () => ({ connectionTimeout: 10_000, greetingTimeout: 10_000, socketTimeout: mailPatience.silence })

/** The mail server of a workspace, and in whose name it writes. */
export interface MailServer {
  host: string
  port: number
  user: string
  password: string
  from: { name: string; address: string }
}

/** How we sign in at a mail server: with a password, or with what a provider has given us for its sign-in. */
export type SmtpKey = { password: string } | { accessToken: string }

/** Hears that a mail server has let a message begin: from then on nobody knows what it keeps, unless it says so. */
function hearing(onMessage: () => void, onWord = () => {}) {
  const nothing = () => {}
  // Our own command may have gone out together with all before it, which the server has not answered yet.
  const hear = ({ tnx }: { tnx?: string }, said: unknown) => {
    if (tnx !== 'server') return
    onWord()
    if (String(said).startsWith('354')) onMessage()
  }
  const others = { level: nothing, trace: nothing, info: nothing, warn: nothing, error: nothing, fatal: nothing }
  return { logger: { ...others, debug: hear }, transactionLog: true }
}

/** Whoever sends a message ends it themselves by then. */
const LOOKING_MS = 10 * 60_000

/** Ends the sending of a message if the mail server falls silent before it lets it begin. */
function createSilence() {
  let stop: AbortController | undefined
  let timer: NodeJS.Timeout | undefined
  const hear = () => {
    clearTimeout(timer)
    timer = stop && setTimeout(() => stop?.abort(), mailPatience.silence)
  }
  const end = () => {
    stop = undefined
    hear()
  }
  const begin = () => {
    stop = new AbortController()
    hear()
    return stop.signal
  }
  return { begin, hear, end }
}

/** Opens a mail server that somebody has typed in: encrypted, and nowhere inside our own network. */
export async function openSmtp(
  { MAIL_HOSTS }: Pick<Settings, 'MAIL_HOSTS'>,
  { host, port, username }: { host: string; port: number; username: string },
  key: SmtpKey,
  onMessage?: () => void,
  /** One message after the other goes over the same connection. */
  isKept = false,
) {
  const isAllowed = MAIL_HOSTS.includes(host)
  const auth =
    'password' in key
      ? { user: username, pass: key.password }
      : { type: 'OAuth2' as const, user: username, accessToken: key.accessToken }
  const { createTransport } = await import('nodemailer')
  const silence = createSilence()
  const hasBegun = () => {
    silence.end()
    onMessage?.()
  }
  const server = createTransport({
    host: isAllowed ? host : await findPublicAddress(host), // not looked up again, when it could lead elsewhere
    port,
    secure: port === 465,
    requireTLS: !isAllowed,
    ignoreTLS: isAllowed && port !== 465,
    auth: username ? auth : undefined,
    tls: isIP(host) ? undefined : { servername: host },
    // What has not gone out is for whoever sends it to decide.
    ...(isKept && { pool: true, maxConnections: 1, maxRequeues: 0 }),
    ...limits(),
    ...(onMessage && { ...hearing(hasBegun, silence.hear), socketTimeout: LOOKING_MS }),
  })
  if (!onMessage) return server
  const send = server.sendMail.bind(server)
  server.sendMail = (message: SendMailOptions) => {
    const signals = [silence.begin(), message.signal].filter(signal => !!signal)
    return send({ ...message, signal: AbortSignal.any(signals) }).finally(silence.end)
  }
  return server
}

/**
 * Hands a message to a mail server. One that says nothing more once it has got it may look through it for long, and mostly keeps it: people
 * would get one copy after the other.
 */
async function submit(
  open: (onMessage: () => void) => Promise<Pick<Transporter, 'close' | 'sendMail'>>,
  message: SendMailOptions,
) {
  let hasBegun = false
  const server = await open(() => {
    hasBegun = true
  })
  try {
    await server.sendMail({ ...message, signal: AbortSignal.timeout(mailPatience.ms) })
  } catch (error) {
    if (!hasBegun || Object(error).responseCode) throw error
    console.error('A mail server has not said whether it has taken a mail. It is not sent again.')
  } finally {
    server.close()
  }
}

/**
 * Connects a workspace to the mail server through which it writes to its people. It never gets what shows that an address belongs to
 * somebody, such as a code or an invitation, since its owner could read that.
 */
export function connectMailServer(settings: Settings, { host, port, user, password, from }: MailServer) {
  const open = (onMessage?: () => void) => openSmtp(settings, { host, port, username: user }, { password }, onMessage)
  return {
    check: async () => (await open()).verify(),
    send: (mail: Mail) => submit(open, { from, ...compose(mail) }),
  }
}

/**
 * Whether a mail server has refused a message or whom it is for, and will do so again. What it refuses before it hears of them, such
 * as a wrong password, is about us: once that is mended, the message can go.
 */
export function isRefusedMail(error: unknown) {
  const { command, responseCode } = Object(error) as { command?: string; responseCode?: number }
  return (command === 'RCPT TO' || command === 'DATA') && Number(responseCode) >= 500
}

/** Whether a mail server does not let us in with this password, and will not later. */
export function isShutOut(error: unknown) {
  const { code, responseCode = 500 } = Object(error) as { code?: string; responseCode?: number }
  return code === 'EAUTH' && responseCode >= 500
}

/** Whether the mail server takes our mail now. Nothing: there is none. */
export async function checkMail({ SMTP_URL }: Settings) {
  if (!SMTP_URL) return undefined
  const { createTransport } = await import('nodemailer')
  const server = createTransport({ url: SMTP_URL, connectionTimeout: 5000, greetingTimeout: 5000, socketTimeout: 5000 })
  return server.verify().then(
    () => true,
    () => false,
  )
}

/** Sends mail, or without a mail server writes each message into the folder `mails`, where people find their links. */
export function openMail({ SMTP_URL, MAIL_FROM, ADDRESS, DATA_DIR }: Settings) {
  const from = MAIL_FROM ?? `Ririda <ririda@${new URL(ADDRESS).hostname}>`
  const address = /<([^<>]+)>/.exec(from)?.[1] ?? from

  const open = async (onMessage: () => void) =>
    (await import('nodemailer')).createTransport({
      url: SMTP_URL,
      ...limits(),
      ...hearing(onMessage),
    })

  /** A job calls this, and calls it again if it fails. */
  return async function sendMail(mail: Mail) {
    const message = compose(mail)
    if (SMTP_URL) return submit(open, { from: mail.sender ? { name: mail.sender, address } : from, ...message })
    const { to, subject, text } = message
    const file = mail.file ? `\n${mail.file.name}:\n${mail.file.content}\n` : ''
    await writeMessage(
      DATA_DIR,
      'mails',
      to,
      `${mail.sender ? `From: ${mail.sender}\n` : ''}To: ${to}\nSubject: ${subject}\n\n${text}\n${file}`,
    )
  }
}
