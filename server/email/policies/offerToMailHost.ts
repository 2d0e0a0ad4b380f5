import { policyId } from '#common/email/ids.ts'
import type { QuarantineReason } from '#common/email/policies/records.ts'
import { isForwarding } from '#common/email/policies/vacation.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { isStillThere } from '#server/email/policies/forwardingTargets.ts'
import { forwardMail, sendReply } from '#server/email/policies/jobs.ts'
import { lookAtMail } from '#server/email/policies/lookAtMail.ts'
import { deservesReply, mayGoOn, REPLY_REST_MS } from '#server/email/policies/passingOn.ts'
import { findMailFilter } from '#server/email/policies/teachFilter.ts'
import { type MailForMailbox, offerMailboxPolicy } from '#server/email/shared/arrivals.ts'

interface Suspicion {
  reason: QuarantineReason
  restricted: boolean
  words: string
}

offerMailboxPolicy<Suspicion | undefined>({
  order: 10,
  async judge({ workspace, path, checks }, stores) {
    const isForged = checks.dmarc === 'fail' && checks.policy !== 'none'
    const filter = await findMailFilter(stores, workspace)
    if (!isForged && !filter) return
    const look = await lookAtMail(workspace, path)
    const isSpam = !!look && !!(await filter?.isSpam(look.words))
    if (!isForged && !isSpam) return
    return {
      reason: isForged ? 'FORGED' : 'SPAM',
      restricted: !look || look.hasActiveFile,
      words: look?.words ?? '',
    }
  },

  async act(mail, suspicion, c) {
    const { workspace, connectionId, subject, from, sender, size } = mail
    const system = c.systemIn(workspace)
    if (suspicion) {
      const seen = { subject: subject.slice(0, 998), sender: (from ?? sender).slice(0, 320), size }
      await system.create('QuarantinedMail', { connectionId, ...seen, ...suspicion, arrival: mail })
      return { isTaken: true, isKept: true }
    }
    const [policy] = await system.list('MailboxPolicy', { query: { id: policyId(connectionId) } })
    if (!policy) return
    const { vacation, vacationSetAt, forwarding } = policy
    const { address } = await system.get('MailboxConnection', connectionId)
    const now = Date.now()
    if (deservesReply(mail, address, vacation, now)) await reply(c, mail, vacationSetAt)
    if (!isForwarding(forwarding, now) || !mayGoOn(mail, address, forwarding.address)) return
    if (!(await isStillThere(c, mail, forwarding))) return
    const { address: to, keepCopy } = forwarding
    await c.start(forwardMail, { mail, to, keepCopy })
    return { isTaken: !keepCopy, isKept: true }
  },
})

/** Has the sender answered, if they did not get the same answer in the last days. */
async function reply(
  c: Changing,
  { workspace, connectionId, sender, arrivedAt, headers }: MailForMailbox,
  vacationSetAt = '',
) {
  const system = c.systemIn(workspace)
  const address = sender.toLowerCase()
  await waitForTurn(c.queries, `reply from ${connectionId} to ${address}`) // two of their mails may come at once
  const [known] = await system.list('AutomaticReply', { query: { connectionId, address } })
  const isTold = !!known && known.repliedAt >= vacationSetAt
  if (isTold && Date.parse(known.repliedAt) + REPLY_REST_MS > Date.now()) return
  const repliedAt = new Date().toISOString()
  if (known) await system.update('AutomaticReply', known.id, { repliedAt })
  else await system.create('AutomaticReply', { connectionId, address, repliedAt })
  const [messageId] = headers['message-id'] ?? []
  const [references] = headers.references ?? []
  await c.start(sendReply, { workspace, connectionId, to: sender, arrivedAt, messageId, references })
}
