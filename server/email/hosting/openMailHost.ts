import { once } from 'node:events'
import { mkdirSync } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { setTimeout as pause } from 'node:timers/promises'
import { createSecureContext } from 'node:tls'
import type { SMTPServerSession } from 'smtp-server'
import { networkOf } from '#server/core/networkOf.ts'
import { report } from '#server/core/report.ts'
import type { HostedMail } from '#server/core/settings.ts'
import { requireRoomToday } from '#server/email/hosting/dailyRoom.ts'
import { findRecipient, type Recipient } from '#server/email/hosting/findRecipient.ts'
import { type Around, takeMail } from '#server/email/hosting/takeMail.ts'
import { MailRefusal, refuseForNow } from '#server/email/shared/arrivals.ts'
import { MOST_MAIL_BYTES } from '#server/email/shared/openImap.ts'

const MINUTE_MS = 60_000
/** Connections at once: of all, and of one address. Large providers send through a few. */
const [MOST_CLIENTS, MOST_OF_ONE] = [300, 50]
const MOST_RECIPIENTS = 100
/** Whoever tries out which addresses there are is sent away after so many wrong ones. */
const MOST_WRONG = 10
/** However slowly somebody sends, their place is free again after this. */
const MOST_MINUTES = 20
const AGAIN_MS = 5000

/** The files of a certificate, which its own program renews. */
async function readCertificate({ certificate, key }: HostedMail) {
  if (!certificate || !key) return
  const [cert, secret, { mtimeMs }] = await Promise.all([readFile(certificate), readFile(key), stat(certificate)])
  createSecureContext({ cert, key: secret }) // refuses what does not belong together, as while only one of them is renewed
  return { cert, key: secret, mtimeMs }
}

interface Visit {
  begun: number
  wrong: number
  recipients: Map<string, Recipient>
}

/**
 * Takes mail of other servers, for addresses of our own alone: it sends nothing on for anybody. All who come here are strangers. Answers
 * how to end it: what is being taken is taken to its end.
 */
export async function openMailHost(around: Around) {
  const hosted = around.settings.HOSTED_MAIL!
  mkdirSync(around.folder, { recursive: true })
  let certificate = await readCertificate(hosted).catch((error: Error) => {
    throw new Error(`The certificate of the mail host can not be read (${error.message}). Please check HOSTED_MAIL.`)
  })
  const visits = new Map<string, Visit>()
  const from = new Map<string, number>()
  const visitOf = ({ id }: SMTPServerSession) => visits.get(id)!

  /** Tells the other server what was refused, and nothing of what went wrong here. */
  const answerWith =
    <Arguments extends unknown[]>(work: (...given: Arguments) => Promise<unknown>) =>
    (...given: [...Arguments, (error?: Error | null) => void]) => {
      const answer = given.pop() as (error?: Error | null) => void
      work(...(given as unknown as Arguments)).then(
        () => answer(),
        (error: Error) => {
          if (error instanceof MailRefusal) return answer(error)
          report('A mail could not be taken:', error)
          answer(refuseForNow('Something went wrong here, please come again'))
        },
      )
    }

  const { SMTPServer } = await import('smtp-server')
  const server = new SMTPServer({
    name: hosted.host,
    banner: 'Ririda',
    authOptional: true,
    disabledCommands: ['AUTH', ...(certificate ? [] : ['STARTTLS'])],
    disableReverseLookup: true,
    hideSMTPUTF8: true,
    logger: false,
    size: MOST_MAIL_BYTES,
    maxClients: MOST_CLIENTS,
    maxRecipients: MOST_RECIPIENTS,
    socketTimeout: 2 * MINUTE_MS,
    closeTimeout: 5000,
    ...certificate,
    onConnect: answerWith(async (session: SMTPServerSession) => {
      const { id, remoteAddress } = session
      const network = networkOf(remoteAddress)
      const count = from.get(network) ?? 0
      if (count >= MOST_OF_ONE) throw new MailRefusal('Too many connections from your address', 421)
      from.set(network, count + 1)
      visits.set(id, { begun: Date.now(), wrong: 0, recipients: new Map() })
    }),
    onClose({ id, remoteAddress }) {
      if (!visits.delete(id)) return
      const network = networkOf(remoteAddress)
      const left = from.get(network)! - 1
      if (left) from.set(network, left)
      else from.delete(network)
    },
    onMailFrom: answerWith(async (_, session: SMTPServerSession) => {
      visitOf(session).recipients.clear()
      if (around.settings.MAIL_PAUSED) throw refuseForNow('This server takes no mail just now')
    }),
    onRcptTo: answerWith(async ({ address }: { address: string }, session: SMTPServerSession) => {
      const visit = visitOf(session)
      if (visit.wrong >= MOST_WRONG) throw new MailRefusal('Too many unknown addresses', 421)
      const recipient = await findRecipient(around, address).catch((error: unknown) => {
        if (error instanceof MailRefusal && error.responseCode >= 500) visit.wrong++
        throw error
      })
      if (recipient.kind !== 'OFFERED') await around.change(c => requireRoomToday(c, recipient))
      // Such a place may refuse a mail that others take, and there is one answer for all. It is sent to the others by itself.
      const known = [...visit.recipients.values()]
      const isAlone = [recipient, ...known].every(({ kind }) => kind !== 'OFFERED')
      if (known.length && !isAlone && !visit.recipients.has(address))
        throw new MailRefusal('Please send this one by itself', 452)
      visit.recipients.set(address, recipient)
    }),
    onData: answerWith(async (stream, session: SMTPServerSession) => {
      const named = session.envelope.rcptTo.flatMap(({ address }) => visitOf(session).recipients.get(address) ?? [])
      await takeMail(around, stream, session, named)
    }),
  })
  server.on('error', () => {}) // somebody has hung up

  const look = setInterval(async () => {
    for (const connection of server.connections) {
      const visit = visits.get(connection.session.id)
      if (visit && visit.begun < Date.now() - MOST_MINUTES * MINUTE_MS) connection.close()
    }
    const renewed = await readCertificate(hosted).catch(() => undefined)
    if (!renewed || renewed.mtimeMs === certificate?.mtimeMs) return
    certificate = renewed
    server.updateSecureContext(renewed)
  }, MINUTE_MS).unref()

  // Of several servers on this machine one takes the mail, and another one when that has ended.
  const stop = new AbortController()
  async function listen() {
    for (let isTold = false; !stop.signal.aborted; isTold = true)
      try {
        await once(server.listen(hosted.port, hosted.listen), 'listening')
        return
      } catch (error) {
        if (!isTold)
          console.error(
            `No mail can be taken at port ${hosted.port} for now (${(error as Error).message}): see HOSTED_MAIL.`,
          )
        await pause(AGAIN_MS, undefined, { signal: stop.signal }).catch(() => {})
      }
  }
  const listening = listen()
  return async () => {
    clearInterval(look)
    stop.abort()
    await listening
    if (server.server.listening) await new Promise<void>(done => server.close(done))
  }
}
