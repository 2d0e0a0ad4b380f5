import { SENDER_DAYS } from '#common/email/setup/records.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { textIn } from '#server/email/setup/copy.ts'
import { inDays } from '#server/email/setup/inDays.ts'
import { settleMailbox, tellMailboxManagers } from '#server/email/setup/tellMailboxManagers.ts'
import { isSignedOn } from '#server/email/setup/verifyConnection.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

export const renewSenders = job('renewSenders', { everyMinutes: 60 })

/** So long before nobody can send from there any more, people hear of it. */
const NOTICE_DAYS = 7
const MONTH = 30

/** Keeps proved what still proves itself, and tells of the other addresses in time. */
export const renewAllSenders = (_: object, { forEachRecord }: Pick<Working, 'forEachRecord'>) =>
  forEachRecord('MailboxConnection', { disconnectedAt: null }, async (mailbox, c) => {
    const { id, address, senderVerifiedUntil: until } = mailbox
    if (!until || until > inDays(SENDER_DAYS - MONTH)) return
    if (isSignedOn(mailbox)) {
      const [receiving] = await c.asSystem.list('MailboxReceiving', { query: { connectionId: id }, limit: 1 })
      if ((receiving?.lastCompletedAt ?? '') > inDays(-1)) {
        await c.asSystem.update('MailboxConnection', id, { senderVerifiedUntil: inDays(SENDER_DAYS) })
        await settleMailbox(c, id, 'EMAIL_SENDER_EXPIRES')
        return
      }
    }
    if (until > inDays(NOTICE_DAYS) || mailbox.senderToldOf === until) return
    await c.asSystem.update('MailboxConnection', id, { senderToldOf: until })
    await tellMailboxManagers(c, c.caller.workspace, mailbox, {
      type: 'EMAIL_SENDER_EXPIRES',
      title: inEachLanguage(language => textIn(language)('Verify the sender {0} again', address)),
      message: inEachLanguage(language =>
        textIn(language)('Otherwise nobody can send from this mailbox any more in a few days.'),
      ),
    })
  })
