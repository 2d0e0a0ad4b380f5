/*
 * Goes through the hosted mailboxes and clears what has had its time: quarantined mails, then
 * notes of who got an automatic reply. After that it tells the owner if forwarding has ended and,
 * from the morning on, if new mail waits in quarantine. What has been told is kept in the policy
 * of the mailbox, as `isEndTold` and `toldAt`, so that the next run does not repeat it.
 */
import type { RecordOf } from '#common/core/records.ts'
import { policyId } from '#common/email/ids.ts'
import { QUARANTINE_DAYS } from '#common/email/policies/records.ts'
import { isForwarding } from '#common/email/policies/vacation.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { textIn } from '#server/email/policies/copy.ts'
import { isStillThere } from '#server/email/policies/forwardingTargets.ts'
import { letGo } from '#server/email/policies/jobs.ts'
import { REPLY_REST_MS } from '#server/email/policies/passingOn.ts'
import { savePolicies } from '#server/email/policies/savePolicies.ts'
import { newsOfQuarantine, settleQuarantine } from '#server/email/policies/settleQuarantine.ts'
import { tellOwner } from '#server/email/policies/tellOwner.ts'
import type { ArrivedMail } from '#server/email/shared/arrivals.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

const DAY_MS = 86_400_000
/** From then on people read what has come in the meantime. */
const MORNING = '08:00'

/**
 * ISO dates in UTC sort as text in order of time, so they are compared as strings throughout.
 */
const ago = (ms: number) => new Date(Date.now() - ms).toISOString()

/** So many go in an hour, of each mailbox. */
const MOST_GOING = 500

/** Each hour: lets go of what is over, and tells people of what waits for them. */
export const tidyAll = ({ forEachRecord }: Working) =>
  forEachRecord('HostedResource', { kind: 'MAILBOX' }, async ({ connectionId }, c, { time }) => {
    if (!connectionId) return
    const oldest = { query: { connectionId }, limit: MOST_GOING }
    const over = await c.list('QuarantinedMail', {
      ...oldest,
      where: [{ field: 'created_date', texts: ['', ago(QUARANTINE_DAYS * DAY_MS)], isRange: true }],
      sort: 'created_date',
    })
    // Oldest first, so of 700 that are over, 500 go now and 200 in the next run.
    for (const { id, arrival } of over) {
      await c.remove('QuarantinedMail', id)
      await c.start(letGo, { path: (arrival as ArrivedMail).path })
    }
    if (over.length) await settleQuarantine(c, connectionId)
    // Sorted by age: the first reply still within its rest means all later ones are too.
    for (const { id, repliedAt } of await c.list('AutomaticReply', { ...oldest, sort: 'repliedAt' })) {
      if (repliedAt > ago(REPLY_REST_MS)) break
      await c.remove('AutomaticReply', id)
    }
    const [policy] = await c.list('MailboxPolicy', { query: { id: policyId(connectionId) } })
    if (policy) await tellOfEnd(policy, c)
    // Without a policy or an earlier telling, the empty text sorts before every date, so all that
    // waits is new.
    if (time >= MORNING) await tellOfQuarantine(connectionId, policy?.toldAt ?? '', c)
  })

/** Once a day, if something new waits. */
async function tellOfQuarantine(connectionId: string, toldAt: string, c: Changing) {
  // 21.6 hours instead of 24: a run that starts a little earlier than yesterday's would otherwise
  // be skipped, and the news would come an hour later.
  if (toldAt > ago(DAY_MS * 0.9)) return
  const newest = await c.list('QuarantinedMail', { query: { connectionId }, sort: '-created_date', limit: 20 })
  // A set, so that ten mails from one sender name them once.
  const senders = new Set(newest.flatMap(({ created_date, sender }) => (created_date > toldAt ? sender : [])))
  if (!senders.size) return
  await savePolicies(c, connectionId, { toldAt: new Date().toISOString() })
  await tellOwner(
    c,
    { workspace: c.caller.workspace, connectionId },
    {
      tab: 'quarantine',
      type: 'EMAIL_QUARANTINED',
      title: inEachLanguage(language => textIn(language)('New mail waits in quarantine')),
      message: [...senders].slice(0, 3).join(', '),
      group: newsOfQuarantine(connectionId),
    },
  )
}

/** Forwarding ends by itself once nobody has shown again that the other address is theirs. */
async function tellOfEnd({ id, connectionId, forwarding }: RecordOf<'MailboxPolicy'>, c: Changing) {
  if (!forwarding || forwarding.isEndTold) return
  const place = { workspace: c.caller.workspace, connectionId }
  const isVerified = isForwarding(forwarding, Date.now())
  // A valid date is not enough; the owner must also still be able to use the target.
  if (isVerified && (await isStillThere(c, place, forwarding))) return
  // Besides preventing a second message, the flag keeps forwarding from resuming by itself when
  // the target returns.
  await c.update('MailboxPolicy', id, { forwarding: { ...forwarding, isEndTold: true } })
  await tellOwner(c, place, {
    type: 'EMAIL_FORWARDING_ENDED',
    title: inEachLanguage(language => textIn(language)('Mail is no longer forwarded to {0}', forwarding.address)),
    message: inEachLanguage(language =>
      textIn(language)(
        isVerified
          ? 'You do not use that mailbox here, so new mail stays in this one.'
          : 'Its verification has expired, so new mail stays here. Verify the address, and choose it again.',
      ),
    ),
  })
}
