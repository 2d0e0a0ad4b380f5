import { policyId } from '#common/email/ids.ts'
import type * as functions from '#common/email/policies/functions.ts'
import { vacationStatusOf } from '#common/email/policies/vacation.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { dropArrival, fileArrival, readArrival } from '#server/email/hosting/arrivalJobs.ts'
import { sendHosted } from '#server/email/hosting/sendHosted.ts'
import { textIn } from '#server/email/policies/copy.ts'
import { isStillThere } from '#server/email/policies/forwardingTargets.ts'
import { forwardMail, letGo, sendReply } from '#server/email/policies/jobs.ts'
import { tellOwner } from '#server/email/policies/tellOwner.ts'
import type { MailForMailbox } from '#server/email/shared/arrivals.ts'
import { writeRaw } from '#server/email/shared/writeRaw.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

const DAY_MS = 86_400_000
const inTenMinutes = () => ({ after: new Date(Date.now() + 10 * 60_000) })
const isLate = ({ arrivedAt }: { arrivedAt: string }) => Date.now() - Date.parse(arrivedAt) > DAY_MS

/** Sends automatic replies, and what goes on to other mailboxes. */
export function servePassingOn(f: Registry<typeof functions>) {
  const { settings } = f
  f.job(sendReply, async (asked, { id, change }) => {
    const { workspace, connectionId, to, messageId, references } = asked
    const { mailbox, vacation } = await change(async c => {
      const system = c.systemIn(workspace)
      const [[mailbox], [policy]] = await Promise.all([
        system.list('MailboxConnection', { query: { id: connectionId } }),
        system.list('MailboxPolicy', { query: { id: policyId(connectionId) } }),
      ])
      return { mailbox, vacation: policy?.vacation }
    })
    // The person may be back by now.
    if (!mailbox || !vacation || vacationStatusOf(vacation, Date.now()) !== 'ACTIVE' || isLate(asked)) return
    const raw = await writeRaw({
      from: { name: mailbox.name, address: mailbox.address },
      to,
      subject: vacation.subject,
      text: vacation.text,
      messageId: `<reply-${id}@${mailbox.address.split('@').at(-1)}>`,
      ...(messageId && { inReplyTo: messageId, references: `${references ?? ''} ${messageId}`.trim() }),
      headers: { 'Auto-Submitted': 'auto-replied' },
    })
    // Nobody hears that it could not be delivered: that would come here, and might be answered.
    const sent = { from: '', to: [to], raw }
    const { state } = await sendHosted({ change }, settings, { workspace, connectionId }, sent)
    if (state === 'QUEUED') await change(c => c.start(sendReply, asked, inTenMinutes()))
  })

  /** What did not get further stays here. Only its person can do something about that. */
  async function takeBack(c: Changing, mail: MailForMailbox, to: string, keepCopy: boolean) {
    await c.start(...(keepCopy ? ([letGo, mail] as const) : ([fileArrival, mail] as const)))
    await tellOwner(c, mail, {
      type: 'EMAIL_NOT_FORWARDED',
      title: inEachLanguage(language => textIn(language)('An email could not be forwarded to {0}', to)),
      message: mail.subject || inEachLanguage(language => textIn(language)('No subject')),
      group: `not forwarded ${mail.connectionId}`,
    })
  }
  f.job(
    forwardMail,
    async (asked, { change }) => {
      const { mail, to, keepCopy } = asked
      const { workspace, connectionId, trace } = mail
      const { mailbox, goesOn } = await change(async c => {
        const system = c.systemIn(workspace)
        const [[mailbox], [policy]] = await Promise.all([
          system.list('MailboxConnection', { query: { id: connectionId } }),
          system.list('MailboxPolicy', { query: { id: policyId(connectionId) } }),
        ])
        const forwarding = policy?.forwarding
        return { mailbox, goesOn: forwarding?.address === to && (await isStillThere(c, mail, forwarding)) }
      })
      const received = await readArrival(mail)
      if (!mailbox || !received) return dropArrival(mail) // it went with its mailbox, or an earlier attempt was through with it
      if (!goesOn) return change(c => takeBack(c, mail, to, keepCopy)) // it has waited, and belongs to others by now
      const { address } = mailbox
      // By these it is known again if it comes back.
      const noted = `Delivered-To: ${address}\r\n${trace.replace(/^Return-Path.*\r\n/, '')}`
      const raw = Buffer.concat([Buffer.from(noted), received])
      const sent = { from: address, to: [to], raw, isSigned: true }
      const { state } = await sendHosted({ change }, settings, { workspace, connectionId }, sent)
      if (state === 'ACCEPTED') return dropArrival(mail)
      if (state === 'QUEUED' && !isLate(mail)) return change(c => c.start(forwardMail, asked, inTenMinutes()))
      await change(c => takeBack(c, mail, to, keepCopy))
    },
    ({ mail, to, keepCopy }, { change }) => change(c => takeBack(c, mail, to, keepCopy)),
  )
  f.job(letGo, dropArrival)
}
