import { hash } from 'node:crypto'
import { open, rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { SMTPServerDataStream, SMTPServerSession } from 'smtp-server'
import { Refusal } from '#server/core/errors.ts'
import type { Call } from '#server/core/feature.ts'
import { receiveFile } from '#server/core/files/receiveFile.ts'
import { requireSpace } from '#server/core/files/room.ts'
import { networkOf } from '#server/core/networkOf.ts'
import type { Settings } from '#server/core/settings.ts'
import { deliverArrival, keepAs, passOnArrival } from '#server/email/hosting/arrivalJobs.ts'
import { checkLargeMail } from '#server/email/hosting/checkLargeMail.worker.ts'
import { checkSender } from '#server/email/hosting/checkSender.ts'
import { countArrival, placeOf } from '#server/email/hosting/dailyRoom.ts'
import type { Recipient } from '#server/email/hosting/findRecipient.ts'
import { hasArrived, noteArrival } from '#server/email/hosting/queries.ts'
import { readHead } from '#server/email/hosting/readHead.ts'
import { withoutBroken } from '#server/email/receiving/storeMails.ts'
import { type ArrivedMail, offeredAddresses, refuseForNow, refuseMail } from '#server/email/shared/arrivals.ts'
import { MOST_MAIL_BYTES } from '#server/email/shared/openImap.ts'

export interface Around extends Pick<Call, 'change'> {
  settings: Settings
  /** Where mails lie until they are done with. */
  folder: string
}

const LARGE_BYTES = 2 ** 20

/** What others write on top of a mail must not come from a stranger, who could end the headers there. */
const oneLine = (text: string) => text.replace(/[^\x20-\x7e]/g, '?').slice(0, 255)

/** The same wherever it comes from, so that a mail which is sent again is known. */
const idOf = (...parts: string[]) => hash('sha256', JSON.stringify(parts), 'hex').slice(0, 40)

/** What jobs take along of the headers: what servers write for each other is long, and says nothing of the mail. */
const shorten = (head: Record<string, string[]>) =>
  Object.fromEntries(
    Object.entries(head)
      .filter(([name]) => !/^(received|arc-|dkim-|x-ms-|authentication-)/.test(name))
      .slice(0, 100)
      .map(([name, values]) => [name, values.slice(0, 10).map(value => value.slice(0, 1000))]),
  )

/** Says in the words of mail servers what keeps us from storing it. */
function refuseForRoom(error: unknown): never {
  if (!(error instanceof Refusal)) throw error
  throw error.status === 413 ? refuseMail('This mail is too large') : refuseForNow('There is no room just now')
}

/** A power cut must not take away what was taken. */
async function syncFolder(folder: string) {
  const opened = await open(folder)
  await opened.sync().finally(() => opened.close())
}

/**
 * Takes a mail for all whom the sending server has named. It counts as taken once it is stored for each of them; what fails before
 * that is sent again, and is there once all the same.
 */
export async function takeMail(
  { settings, change, folder }: Around,
  stream: SMTPServerDataStream,
  session: SMTPServerSession,
  recipients: Recipient[],
) {
  const host = settings.HOSTED_MAIL!.host
  const file = await receiveFile(folder, stream, 'message/rfc822', MOST_MAIL_BYTES / 2 ** 20).catch(refuseForRoom)
  const path = join(folder, file.key)
  try {
    await requireSpace(folder, 0).catch(refuseForRoom)
    const sender = session.envelope.mailFrom ? session.envelope.mailFrom.address : ''
    const known = recipients
      // By the mailbox: whoever writes to two names of somebody means one mail.
      .map(recipient => ({ recipient, place: placeOf(recipient), id: idOf(placeOf(recipient), sender, file.sha256) }))
      // Two mails for the same people are counted in the same order, and do not wait for each other.
      .toSorted((one, other) => (one.place < other.place ? -1 : 1))
    const isKnown = await change(c => Promise.all(known.map(({ id }) => hasArrived(c.queries, id))))
    const fresh = known.filter((_, at) => !isKnown[at])
    if (!fresh.length) return

    const head = await readHead(path)
    if ('problem' in head) throw refuseMail(head.problem)
    const { headers, isLong } = head
    const { remoteAddress: ip, hostNameAppearsAs: helo, transmissionType } = session
    const delivery = { path, ip, helo, sender, host, DNS_SERVER: settings.DNS_SERVER }
    const isLarge = isLong || file.size > LARGE_BYTES
    const { from, checks, info } = await (isLarge ? checkLargeMail(networkOf(ip), delivery) : checkSender(delivery))
    const { simpleParser } = await import('mailparser')
    const { subject = '' } = await simpleParser(`Subject: ${headers.subject?.[0]?.slice(0, 2000) ?? ''}\r\n\r\n`)
    const arrivedAt = new Date()
    const mails = fresh.map(({ id, recipient }) => {
      const trace = [
        `Return-Path: <${oneLine(sender)}>`,
        `Delivered-To: ${recipient.address}`,
        `Received: from ${oneLine(helo)} ([${ip}])`,
        ` by ${host} with ${transmissionType} id ${id}`,
        ` for <${recipient.address}>; ${arrivedAt.toUTCString().replace('GMT', '+0000')}`,
        info,
      ].join('\r\n')
      const mail: ArrivedMail = withoutBroken({
        id,
        path: join(folder, id),
        size: file.size,
        arrivedAt: arrivedAt.toISOString(),
        recipient: recipient.address,
        sender,
        from,
        subject: subject.slice(0, 998),
        checks,
        headers: shorten(headers),
        trace,
      })
      return { mail, recipient }
    })

    const [offered] = mails.flatMap(({ mail, recipient }) => (recipient.kind === 'OFFERED' ? { mail, recipient } : []))
    if (offered) return await takeElsewhere(offered.mail, offered.recipient)
    for (const { mail } of mails) await keepAs(path, mail.path)
    await syncFolder(folder)
    await change(async c => {
      for (const { mail, recipient } of mails) {
        if (!(await noteArrival(c.queries, mail.id))) continue
        await countArrival(c, recipient, file.size)
        if (recipient.kind === 'MAILBOX')
          await c.start(deliverArrival, {
            ...mail,
            workspace: recipient.workspace,
            connectionId: recipient.connectionId,
          })
        else if (recipient.kind === 'OWNER') await c.start(passOnArrival, { ...mail, workspace: recipient.workspace })
      }
    })
  } finally {
    await rm(path, { force: true })
  }

  /** Whoever takes it says so before its sender hears that it has arrived. */
  async function takeElsewhere(mail: ArrivedMail, { at, target }: Recipient & { kind: 'OFFERED' }) {
    let isTaken = false
    await offeredAddresses[at]!.take({ ...mail, path }, target, {
      change,
      settings,
      async once(work) {
        await change(async c => {
          if (await noteArrival(c.queries, mail.id)) await work(c)
        })
        isTaken = true
      },
    })
    if (!isTaken) throw refuseForNow('Nobody has taken this mail')
  }
}
